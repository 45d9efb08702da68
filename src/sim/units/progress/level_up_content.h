#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/record/record.h"
#include "sim/core/resource_pair.h"

// The choices that a level-up offers: the town's, and that of the soldiers.

enum class SelectionType : int {
    UNLOCK_BUILDING,
    ADD_RESOURCES,
    UPGRADE_MILITARY,
    ADD_NEW_MILITARY,
    ADD_DEFENCE_TOWER,
    ADD_BUILDING_COUNT,
    UPGRADE_DEFENCE_TOWER,
    ADD_HERO_BUFF,
};

template <SelectionType Type>
struct LevelUpSelectionBaseDao {
    SelectionType selection_type = Type;
    int weight = 0;  // While it is drawn.
    RECORD(LevelUpSelectionBaseDao, selection_type, Unsaved(weight))
};

struct LevelUpSelectionInfoUnlockBuildingDao : LevelUpSelectionBaseDao<SelectionType::UNLOCK_BUILDING> {
    int lab_item_id = 0;
    RECORD_OF_BASE(LevelUpSelectionInfoUnlockBuildingDao, LevelUpSelectionBaseDao, lab_item_id)
};

struct LevelUpSelectionInfoAddResourcesDao : LevelUpSelectionBaseDao<SelectionType::ADD_RESOURCES> {
    std::vector<ResourceKeyPair> resourceList;
    RECORD_OF_BASE(LevelUpSelectionInfoAddResourcesDao, LevelUpSelectionBaseDao, resourceList)
};

struct LevelUpSelectionInfoUpgradeMilitaryDao : LevelUpSelectionBaseDao<SelectionType::UPGRADE_MILITARY> {
    int soldier_group_id = 0;
    RECORD_OF_BASE(LevelUpSelectionInfoUpgradeMilitaryDao, LevelUpSelectionBaseDao, soldier_group_id)
};

struct LevelUpSelectionInfoAddNewSoldierGroupDao : LevelUpSelectionBaseDao<SelectionType::ADD_NEW_MILITARY> {
    int configId = 0;
    bool active = true;  // Here and below: the player owns its card. Otherwise it is only shown.
    RECORD_OF_BASE(LevelUpSelectionInfoAddNewSoldierGroupDao, LevelUpSelectionBaseDao, configId, active)
};

struct LevelUpSelectionInfoAddDefenceTowerDao : LevelUpSelectionBaseDao<SelectionType::ADD_DEFENCE_TOWER> {
    std::string buildingKey;
    bool active = true;
    RECORD_OF_BASE(LevelUpSelectionInfoAddDefenceTowerDao, LevelUpSelectionBaseDao, buildingKey, active)
};

struct LevelUpSelectionInfoAddBuildingCountDao : LevelUpSelectionBaseDao<SelectionType::ADD_BUILDING_COUNT> {
    std::string duplicate_item_key;
    bool active = true;
    RECORD_OF_BASE(LevelUpSelectionInfoAddBuildingCountDao, LevelUpSelectionBaseDao, duplicate_item_key, active)
};

struct LevelUpSelectionInfoUpgradeDefenceTowerDao : LevelUpSelectionBaseDao<SelectionType::UPGRADE_DEFENCE_TOWER> {
    std::string buildingKey;
    RECORD_OF_BASE(LevelUpSelectionInfoUpgradeDefenceTowerDao, LevelUpSelectionBaseDao, buildingKey)
};

struct LevelUpSelectionInfoAddInGameBuffDao : LevelUpSelectionBaseDao<SelectionType::ADD_HERO_BUFF> {
    int id = 0;
    std::string target, extraTag;
    RECORD_OF_BASE(LevelUpSelectionInfoAddInGameBuffDao, LevelUpSelectionBaseDao, id, target, extraTag)
};

// One choice of a level-up. Its kinds stand in the order of SelectionType.
using LevelUpSelection = std::variant<LevelUpSelectionInfoUnlockBuildingDao, LevelUpSelectionInfoAddResourcesDao,
                                      LevelUpSelectionInfoUpgradeMilitaryDao, LevelUpSelectionInfoAddNewSoldierGroupDao,
                                      LevelUpSelectionInfoAddDefenceTowerDao, LevelUpSelectionInfoAddBuildingCountDao,
                                      LevelUpSelectionInfoUpgradeDefenceTowerDao, LevelUpSelectionInfoAddInGameBuffDao>;

// False for a card that the player lacks.
bool IsActive(const LevelUpSelection& selection);

// A choice as it is saved.
struct LevelUpSelectionData {
    SelectionType selection_type = {};
    std::string selection_data;  // Its record in JSON.
    RECORD(LevelUpSelectionData, selection_type, selection_data)
};

// One offer. It stays the same until it is used, also when the run is loaded again.
struct LevelUpContentDao {
    mutable std::vector<LevelUpSelectionData> selection_data_list;
    std::vector<LevelUpSelection> selections;
    bool paid = false;  // The soldiers' choices must be paid for before one is taken.

    // An empty choice of that type. Throws for a type that there is not.
    static LevelUpSelection GetTypeBySelectionType(SelectionType type);

    void OnBeforeSerialize() const;
    void OnAfterDeserialize();
    RECORD(LevelUpContentDao, selection_data_list, paid)
};

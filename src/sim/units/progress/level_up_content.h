#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/record/record.h"
#include "sim/core/resource_pair.h"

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
    int weight = 0;  // The weight of this choice when an offer is drawn.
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
    // False if the player lacks the card. He sees the choice, but can't take it.
    bool active = true;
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

// One choice of a level-up. The types are in the order of SelectionType.
using LevelUpSelection = std::variant<LevelUpSelectionInfoUnlockBuildingDao, LevelUpSelectionInfoAddResourcesDao,
                                      LevelUpSelectionInfoUpgradeMilitaryDao, LevelUpSelectionInfoAddNewSoldierGroupDao,
                                      LevelUpSelectionInfoAddDefenceTowerDao, LevelUpSelectionInfoAddBuildingCountDao,
                                      LevelUpSelectionInfoUpgradeDefenceTowerDao, LevelUpSelectionInfoAddInGameBuffDao>;

// False if the player does not own the card.
bool IsActive(const LevelUpSelection& selection);

// The saved form of a choice.
struct LevelUpSelectionData {
    SelectionType selection_type = {};
    std::string selection_data;  // The choice as JSON.
    RECORD(LevelUpSelectionData, selection_type, selection_data)
};

// One offer. It is saved with the run, so that the player can't get another one by loading.
struct LevelUpContentDao {
    mutable std::vector<LevelUpSelectionData> selection_data_list;
    std::vector<LevelUpSelection> selections;
    bool paid = false;  // Offers for the army must be paid for before the choice.

    // An empty choice of this type. Throws for an unknown type.
    static LevelUpSelection GetTypeBySelectionType(SelectionType type);

    void OnBeforeSerialize() const;
    void OnAfterDeserialize();
    RECORD(LevelUpContentDao, selection_data_list, paid)
};

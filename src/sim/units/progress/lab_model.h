#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/table.h"
#include "sim/save/model_basic.h"

class Configurator;
class StateHash;
struct BuffConfig;
struct LocalPlayerInfo;

struct LabModelDao {
    int researchPoint = 50;
    int hero_id = 0;
    // For each row of lab_item_config, whether the player has unlocked it.
    std::deque<bool> unlocked_item_list;
    std::vector<std::string> unlocked_tower_list;  // Building keys, in the order in which they were unlocked.

    // The highest level of the headquarters that each player's research allows.
    OrderedMap<int64_t, int> headquarter_unlock_by_player;

    RECORD(LabModelDao, researchPoint, hero_id, unlocked_item_list, unlocked_tower_list, headquarter_unlock_by_player)
};

// A kind of building whose number is limited. Level-ups can allow the player more of them.
struct DuplicateItemInfo {
    const DuplicateItemConfig* Config = nullptr;
    bool Active = false;  // The player owns the card of this building.
};

// The local player's research, which unlocks buildings and resources.
class LabModel : public ModelBasic<LabModelDao> {
public:
    explicit LabModel(Scope& match);

    bool IsBuildingUnlocked(std::string_view key) const { return _buildings.GetValueOrDefault(key, true); }
    bool IsBuildingUnlocked(int configId) const;  // False for an unknown id.
    bool IsResourceUnlocked(std::string_view key) const { return _resources.GetValueOrDefault(key, true); }
    bool IsBuffUnlocked(const BuffConfig& rule) const;  // Whether the buff's source and target are unlocked.
    bool IsLabItemUnlocked(int id) const;
    bool PermitsNextHeadquarter(int64_t playerId, int level) const;  // Whether the level after `level` is researched.

    // Null if the table has no such row.
    const LabItemConfig* GetLabItemConfigByIndex(int id) const { return _items.At(id); }
    const LabConfig* GetLabConfigByKey(std::string_view buildingKey) const;

    std::vector<const LabItemConfig*> GetUnlockableLabItemConfigs() const;

    // Missing discoveries that lead to a building, beginning with those that unlock it directly.
    std::vector<const LabItemConfig*> GetMissingStepsTo(std::string_view buildingKey) const;

    // Missing discoveries that lead to a building and whose prerequisites are met.
    std::vector<const LabItemConfig*> GetNextStepsTo(std::string_view buildingKey) const;

    // The kinds of buildings whose limit a level-up can raise.
    const std::vector<DuplicateItemInfo>& GetAvailableDuplicateItemList() const { return _duplicateItems; }
    // Like GetAvailableDuplicateItemList, but only buildings whose prerequisite discovery has been made.
    std::vector<DuplicateItemInfo> GetUnlockableDuplicateItemList() const;

    void UnlockLabItem(const LabItemConfig& item);
    void UnlockDefenceTowerBuilding(std::string key);
    void PermitHeadquarterLevel(int64_t playerId, int level);

    int GetCurrentResearchPoint() const { return _dao.researchPoint; }
    void ModifyLabResearchPoint(int difference);  // Not used yet.

    void AddToHash(StateHash& hash) const;

private:
    bool IsBuildingTypeUnlocked(BuildingTypeType type) const { return _types.GetValueOrDefault(type, true); }
    void ListDuplicateItems(const LocalPlayerInfo& player);
    void UpdateLocks();

    const Configurator& _tables;
    const Table<LabItemConfig>& _items;
    std::vector<DuplicateItemInfo> _duplicateItems;

    // Whether a key or a type is unlocked. Missing entries are unlocked.
    OrderedMap<std::string, bool> _buildings, _resources;
    OrderedMap<BuildingTypeType, bool> _types;
};

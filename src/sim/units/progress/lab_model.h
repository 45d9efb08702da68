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
    std::deque<bool> unlocked_item_list;           // One for each row of the table, in its order.
    std::vector<std::string> unlocked_tower_list;  // Keys of buildings, as they were unlocked.

    // Up to which level each player's research lets the headquarters rise. All peers keep this for all players.
    OrderedMap<int64_t, int> headquarter_unlock_by_player;

    RECORD(LabModelDao, researchPoint, hero_id, unlocked_item_list, unlocked_tower_list, headquarter_unlock_by_player)
};

// A building of which a level-up can grant more.
struct DuplicateItemInfo {
    const DuplicateItemConfig* Config = nullptr;
    bool Active = false;  // The player owns its card.
};

// What the local player has researched: match.Need<LabModel>(). What a discovery names is locked until it is made, and
// so is each tower until he gets it; all else is free from the start. Nothing is ever locked again.
class LabModel : public ModelBasic<LabModelDao> {
public:
    explicit LabModel(Scope& match);

    bool IsBuildingUnlocked(std::string_view key) const { return _buildings.GetValueOrDefault(key, true); }
    bool IsBuildingUnlocked(int configId) const;  // False without such a row.
    bool IsResourceUnlocked(std::string_view key) const { return _resources.GetValueOrDefault(key, true); }
    bool IsBuffUnlocked(const BuffConfig& rule) const;  // Both kinds of neighbours that it names.
    bool IsLabItemUnlocked(int id) const;
    bool PermitsNextHeadquarter(int64_t playerId, int level) const;  // The player's research, for the level after that.

    // Null for an unknown id.
    const LabItemConfig* GetLabItemConfigByIndex(int id) const { return _items.At(id); }
    const LabConfig* GetLabConfigByKey(std::string_view buildingKey) const;

    // The discoveries that the player can make next.
    std::vector<const LabItemConfig*> GetUnlockableLabItemConfigs() const;

    // All that must still be discovered for a building, its own discovery first.
    std::vector<const LabItemConfig*> GetMissingStepsTo(std::string_view buildingKey) const;

    // Those of them that the player can make next.
    std::vector<const LabItemConfig*> GetNextStepsTo(std::string_view buildingKey) const;

    // The buildings of which a level-up can grant more, one for each building card that has such a row; and those of
    // them that the player has researched.
    const std::vector<DuplicateItemInfo>& GetAvailableDuplicateItemList() const { return _duplicateItems; }
    std::vector<DuplicateItemInfo> GetUnlockableDuplicateItemList() const;

    void UnlockLabItem(const LabItemConfig& item);
    void UnlockDefenceTowerBuilding(std::string key);
    void PermitHeadquarterLevel(int64_t playerId, int level);

    int GetCurrentResearchPoint() const { return _dao.researchPoint; }
    void ModifyLabResearchPoint(int difference);  // For developers.

    void AddToHash(StateHash& hash) const;

private:
    bool IsBuildingTypeUnlocked(BuildingTypeType type) const { return _types.GetValueOrDefault(type, true); }
    void ListDuplicateItems(const LocalPlayerInfo& player);
    void UpdateLocks();

    const Configurator& _tables;
    const Table<LabItemConfig>& _items;
    std::vector<DuplicateItemInfo> _duplicateItems;

    // Whether it is unlocked, for all that can be locked. They follow from the record.
    OrderedMap<std::string, bool> _buildings, _resources;
    OrderedMap<BuildingTypeType, bool> _types;
};

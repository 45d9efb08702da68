/*
 * Stores the research in `_dao` and derives from it the maps that answer whether a building,
 * resource or building type is unlocked. An unlock changes `_dao`, marks it for saving and then
 * runs UpdateLocks, which brings the maps up to date. Entries in the maps only ever change from
 * locked to unlocked. The step searches don't use the maps but walk the prerequisites of the lab
 * items.
 */
#include "sim/units/progress/lab_model.h"

#include <algorithm>
#include <utility>

#include "sim/core/state_hash.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/units/progress/prerequisites.h"

LabModel::LabModel(Scope& match)
    : ModelBasic(match, "save.json", "lab_model"),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _items(_tables.Get<LabItemConfig>()) {
    // TryAdd keeps a level that came from a save and gives only new players a 0. The hero is
    // likewise taken from the setup only for a new run.
    for (const auto& setup = match.Need<MatchSetup>(); const LocalPlayerInfo& player : setup.players) {
        _dao.headquarter_unlock_by_player.TryAdd(player.PlayerId, 0);
        if (player.PlayerId != setup.localPlayerId) continue;
        if (!IsRestored()) _dao.hero_id = player.heroId;
        ListDuplicateItems(player);
    }
    // Must come before UpdateLocks, which reads the list at the place of every row. Places added
    // here start as locked.
    _dao.unlocked_item_list.resize(_items.Rows().size());  // Fits the list of a new or saved run to the table.
    UpdateLocks();
}

void LabModel::ListDuplicateItems(const LocalPlayerInfo& player) {
    for (const ItemConfig& card : _tables.Get<ItemConfig>()) {
        const DuplicateItemConfig* config = _tables.Get<DuplicateItemConfig>().Find(card.detailed_key);
        if (card.type != ItemType::BuildingCard || !config) continue;
        _duplicateItems.push_back({config, player.OwnsCard(card.id)});
    }
}

// Naming a key in the maps is what makes it lockable, since missing keys count as unlocked. If two
// items unlock the same building, either one is enough, because `|=` never takes an unlock back.
void LabModel::UpdateLocks() {
    for (const LabItemConfig& item : _items) {
        const bool isUnlocked = _dao.unlocked_item_list[_items.PlaceOf(item)];
        for (const std::string& key : item.unlock_buildings) _buildings[key] |= isUnlocked;
        for (const std::string& key : item.unlock_resources) _resources[key] |= isUnlocked;
    }
    // Towers start locked even if no lab item names them. TryAdd leaves an entry from the loop
    // above as it is.
    for (const DefenceTowerConfig& tower : _tables.Get<DefenceTowerConfig>())
        _buildings.TryAdd(tower.building_key, false);
    for (const std::string& key : _dao.unlocked_tower_list) _buildings[key] = true;
    // Comes last because it reads the finished building map. One unlocked building is enough to
    // unlock its type.
    for (const BuildingConfig& building : _tables.Get<BuildingConfig>())
        _types[building.building_type] |= IsBuildingUnlocked(building.key);
}

bool LabModel::IsBuildingUnlocked(int configId) const {
    const BuildingConfig* building = _tables.Get<BuildingConfig>().At(configId);
    return building && IsBuildingUnlocked(building->key);
}

// NONE and -1 place no condition on that side of the rule. If a side names both a type and a
// building, both must be unlocked.
bool LabModel::IsBuffUnlocked(const BuffConfig& rule) const {
    const auto isUnlocked = [this](BuildingTypeType type, int building) {
        return (type == BuildingTypeType::NONE || IsBuildingTypeUnlocked(type)) &&
               (building == -1 || IsBuildingUnlocked(building));
    };
    return isUnlocked(rule.from_type, rule.from_building) && isUnlocked(rule.to_type, rule.to_building);
}

bool LabModel::IsLabItemUnlocked(int id) const {
    const LabItemConfig* item = _items.At(id);
    return item && _dao.unlocked_item_list[_items.PlaceOf(*item)];
}

bool LabModel::PermitsNextHeadquarter(int64_t playerId, int level) const {
    return _dao.headquarter_unlock_by_player.GetValueOrDefault(playerId) > level;
}

const LabConfig* LabModel::GetLabConfigByKey(std::string_view buildingKey) const {
    return _tables.Get<LabConfig>().Find(buildingKey);
}

std::vector<const LabItemConfig*> LabModel::GetUnlockableLabItemConfigs() const {
    const auto isUnlocked = [this](int id) { return IsLabItemUnlocked(id); };
    std::vector<const LabItemConfig*> unlockable;
    for (const LabItemConfig& item : _items) {
        if (!isUnlocked(item.id) && MeetsPrerequisites(item.prerequisites, isUnlocked)) unlockable.push_back(&item);
    }
    return unlockable;
}

// Searches breadth first, with `missing` as both the result and the queue. If A unlocks the
// building and needs B, which needs C, and all three are locked, the list grows from A to A, B and
// then A, B, C.
std::vector<const LabItemConfig*> LabModel::GetMissingStepsTo(std::string_view buildingKey) const {
    std::vector<const LabItemConfig*> missing;
    const auto miss = [&](const LabItemConfig* item) {
        // Skipping items that are already listed also ends the search when prerequisites form a
        // circle.
        if (item && !IsLabItemUnlocked(item->id) && !std::ranges::count(missing, item)) missing.push_back(item);
    };
    for (const LabItemConfig& item : _items) {
        if (std::ranges::count(item.unlock_buildings, buildingKey)) miss(&item);
    }
    // Uses an index because `miss` appends to the vector during the loop, which can invalidate
    // iterators.
    for (size_t place = 0; place < missing.size(); ++place) {
        std::vector<int> named;
        const auto isUnlocked = [&](int id) {
            named.push_back(id);
            return IsLabItemUnlocked(id);
        };
        // The check doubles as a way to collect ids: `named` holds those that MeetsPrerequisites
        // asked about. If the prerequisites are met, the ids are dropped, so that locked
        // alternatives don't count as missing steps.
        if (MeetsPrerequisites(missing[place]->prerequisites, isUnlocked)) continue;
        for (const int id : named) miss(_items.At(id));
    }
    return missing;
}

std::vector<const LabItemConfig*> LabModel::GetNextStepsTo(std::string_view buildingKey) const {
    std::vector<const LabItemConfig*> steps = GetMissingStepsTo(buildingKey);
    std::erase_if(steps, [this](const LabItemConfig* item) {
        return !MeetsPrerequisites(item->prerequisites, [this](int id) { return IsLabItemUnlocked(id); });
    });
    return steps;
}

std::vector<DuplicateItemInfo> LabModel::GetUnlockableDuplicateItemList() const {
    std::vector<DuplicateItemInfo> unlockable = _duplicateItems;
    std::erase_if(unlockable,
                  [this](const auto& item) { return !IsLabItemUnlocked(item.Config->prerequisite_lab_item); });
    return unlockable;
}

void LabModel::UnlockLabItem(const LabItemConfig& item) {
    _dao.unlocked_item_list[_items.PlaceOf(item)] = true;
    MarkDirtyData();
    UpdateLocks();
}

void LabModel::UnlockDefenceTowerBuilding(std::string key) {
    _dao.unlocked_tower_list.push_back(std::move(key));
    MarkDirtyData();
    UpdateLocks();
}

// Needs no UpdateLocks, because the lock maps don't depend on headquarters levels.
void LabModel::PermitHeadquarterLevel(int64_t playerId, int level) {
    _dao.headquarter_unlock_by_player[playerId] = level;
    MarkDirtyData();
}

void LabModel::ModifyLabResearchPoint(int difference) {
    _dao.researchPoint += difference;
    MarkDirtyData();
}

void LabModel::AddToHash(StateHash& hash) const {
    // Works on a copy, because the exchange below empties the map. The levels go into the shared
    // part of the hash, and the rest, which belongs to the local player, into the own part.
    LabModelDao own = _dao;
    hash.Shared("headquarter_unlock_by_player", std::exchange(own.headquarter_unlock_by_player, {}));
    hash.Own(own);
}

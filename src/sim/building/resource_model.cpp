/*
 * Keeps the local player's stock, capacity, production entries and points, along with the gains
 * reported by each player. The count, capacity and waiting gift lists follow the order of the
 * resource table, so a resource's place in the table is its index in all three. Gains and losses
 * go through ModifyResource, which applies the capacity and records gains; only a predefined stock
 * is written directly. Production entries are merely stored here, and a counter tells readers when
 * their totals are out of date.
 */
#include "sim/building/resource_model.h"

#include <algorithm>
#include <climits>

#include "sim/core/state_hash.h"

namespace {

// Static resources start with this capacity. The others start at 0 and can hold nothing until some
// capacity is added.
constexpr int StaticCapacity = 9999;

// Limits a sum to the range of int, because other players can send any amount.
int Amount(int64_t sum) { return int(std::clamp<int64_t>(sum, INT_MIN, INT_MAX)); }

// Returns the count of the first matching entry, or `otherwise` if there is none.
template <typename Pair, typename Name>
int CountOf(const std::vector<Pair>& list, Name Pair::*name, const Name& wanted, int otherwise = 0) {
    const auto entry = std::ranges::find(list, wanted, name);
    return entry == list.end() ? otherwise : entry->count;
}

void AddTo(std::vector<ResourcePair>& list, int resourceId, int count) {
    auto entry = std::ranges::find(list, resourceId, &ResourcePair::resource_id);
    // A missing entry is appended with 0. insert returns a valid iterator even if the vector had
    // to move its memory.
    if (entry == list.end()) entry = list.insert(list.end(), {resourceId, 0});
    entry->count = Amount(int64_t(entry->count) + count);
}

}  // namespace

ResourceModel::ResourceModel(Scope& match)
    : ModelBasic(match, "save.json", "resource_model"),
      _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _resources(_tables.Get<ResourceConfig>()),
      _buffs(match.Need<GameBuffController>()),
      _waitingGifts(_resources.Rows().size()) {
    // Rebuilds the lists, because the table may have gained or lost rows since the run was saved.
    const ResourceModelDao saved = _dao;
    _dao.resource_capacity_list.clear();
    _dao.resource_count_list.clear();
    // Going through the table gives each row the place that PlaceOf returns. A saved capacity wins
    // over the default, a new row starts with the default and a count of 0, and entries without a
    // row are dropped.
    for (const ResourceConfig& resource : _resources) {
        const int capacity = resource.is_static ? StaticCapacity : 0;
        _dao.resource_capacity_list.push_back(
            {resource.key, CountOf(saved.resource_capacity_list, &ResourceKeyPair::key, resource.key, capacity)});
        _dao.resource_count_list.push_back(
            {resource.id, CountOf(saved.resource_count_list, &ResourcePair::resource_id, resource.id)});
    }
}

// Replaces the whole stock: a resource that the predefined list doesn't mention drops to 0.
// Capacity isn't applied, and the amounts don't count as gains. Without predefined data, the saved
// stock stays.
void ResourceModel::TakePredefinedStock() {
    if (!_setup.predefinedSave || !_setup.predefinedSave->ResourcePredefineData) return;
    const ResourcePredefine& predefined = *_setup.predefinedSave->ResourcePredefineData;
    for (ResourcePair& resource : _dao.resource_count_list)
        resource.count = CountOf(predefined.ResourceCountList, &ResourcePair::resource_id, resource.resource_id);
    _dao.productionModifyDic = predefined.ProductionModifyDic;
    MarkProductionChanged();
}

bool ResourceModel::IsResourceStatic(std::string_view key) const {
    const ResourceConfig* resource = _resources.Find(key);
    return resource && resource->is_static;
}

// With overdraft, the result is what can be spent, not what is there. A stock of -10, a capacity
// of 100 and a rate of 0.5 give 40. Static resources can't be overdrawn, and an unknown key gives
// 0.
int ResourceModel::GetResourceLeftByKey(std::string_view key, bool includeOverdraft) const {
    const ResourceConfig* resource = _resources.Find(key);
    if (!resource) return 0;
    const int left = _dao.resource_count_list[_resources.PlaceOf(*resource)].count;
    if (!includeOverdraft || resource->is_static) return left;
    const Fix overdraft = Mathd::Max(_buffs.GetGlobalBuffData().ResourceOverdraftRate, 0);
    return left + int(overdraft * GetResourceCapacity(key));
}

int ResourceModel::GetResourceCapacity(std::string_view key) const {
    const ResourceConfig* resource = _resources.Find(key);
    return resource ? _dao.resource_capacity_list[_resources.PlaceOf(*resource)].count : 0;
}

// Costs are negative in `changes`: an entry of -30 with a `count` of 2 needs 60. Gains normally
// pass, but fail if the stock is deeper in debt than the gain. A cost with an unknown key fails.
bool ResourceModel::CheckResourceListSatisfied(const std::vector<ResourceKeyPair>& changes, int count) const {
    return std::ranges::all_of(changes, [&](const ResourceKeyPair& change) {
        return GetResourceLeftByKey(change.key) >= -count * change.count;
    });
}

void ResourceModel::OnMakeResourceModification(const std::vector<ResourceKeyPair>& changes, bool reverse) {
    for (const ResourceKeyPair& change : changes) {
        const ResourceConfig* resource = _resources.Find(change.key);
        if (resource) ModifyResource(*resource, reverse ? -change.count : change.count);
    }
}

// Like OnMakeResourceModification, but skips resources that aren't static. ResourceController uses
// it to take back or return a building's lasting gifts without touching spendable income.
void ResourceModel::OnMakeResourceModificationStaticOnly(const std::vector<ResourceKeyPair>& changes, bool reverse) {
    for (const ResourceKeyPair& change : changes) {
        const ResourceConfig* resource = _resources.Find(change.key);
        if (resource && resource->is_static) ModifyResource(*resource, reverse ? -change.count : change.count);
    }
}

void ResourceModel::ModifyResource(const ResourceConfig& resource, int change) {
    int& left = _dao.resource_count_list[_resources.PlaceOf(resource)].count;
    left = Amount(int64_t(left) + change);
    // Only a gain is limited by the capacity, while a loss can push the stock below zero. The
    // recorded gain is the full change: 95 plus 10 with a capacity of 100 leaves 100 in stock, but
    // records 10.
    if (change > 0) {
        left = std::min(left, _dao.resource_capacity_list[_resources.PlaceOf(resource)].count);
        AddTo(_dao.resource_accu_count_list, resource.id, change);
    }
    MarkDirtyData();
}

int ResourceModel::ReceiveGift(const std::string& key, int count) {
    const ResourceConfig* resource = _resources.Find(key);
    if (!resource) return 0;
    int& waiting = _waitingGifts[_resources.PlaceOf(*resource)];
    waiting = Amount(int64_t(waiting) + count);
    StoreWaitingGifts();
    // `waiting` is a reference, so this is the amount left after StoreWaitingGifts has taken its
    // part, not the amount that came in.
    return waiting;
}

void ResourceModel::StoreWaitingGifts() {
    for (const ResourceConfig& resource : _resources) {
        int& waiting = _waitingGifts[_resources.PlaceOf(resource)];
        if (waiting == 0) continue;
        // The room is measured without overdraft and in 64 bits, because the difference of two
        // extreme ints doesn't fit an int. With 80 of 100 in stock and 30 waiting, 20 are stored
        // and 10 keep waiting. An overfull store gives a negative room, which counts as 0.
        const int64_t room = int64_t(GetResourceCapacity(resource.key)) - GetResourceLeftByKey(resource.key, false);
        const int stored = int(std::clamp<int64_t>(room, 0, waiting));
        if (stored == 0) continue;
        ModifyResource(resource, stored);
        waiting -= stored;
    }
}

// Lowering the capacity doesn't trim the stock. A surplus stays until it is spent or until the
// next gain cuts it to the capacity.
void ResourceModel::OnModifyResourceCapacity(const std::vector<ResourceKeyPair>& changes, bool reverse) {
    for (const ResourceKeyPair& change : changes) {
        const ResourceConfig* resource = _resources.Find(change.key);
        if (!resource) continue;
        _dao.resource_capacity_list[_resources.PlaceOf(*resource)].count += reverse ? -change.count : change.count;
    }
    MarkDirtyData();
}

void ResourceModel::DebugAddResources(int count) {
    for (const ResourceConfig& resource : _resources) ModifyResource(resource, count);
    AddBuffPoint(100);
}

int ResourceModel::GetFreeBuildingCountByKey(std::string_view buildingKey) const {
    return _dao.freeBuildingCountDic.GetValueOrDefault(buildingKey);
}

// Entries at zero or below are removed, so the count never goes negative: 1 left and a change of
// -2 gives no entry instead of -1.
void ResourceModel::AddFreeBuilding(std::string_view buildingKey, int count) {
    const int left = GetFreeBuildingCountByKey(buildingKey) + count;
    if (left > 0) {
        _dao.freeBuildingCountDic[buildingKey] = left;
    } else {
        _dao.freeBuildingCountDic.Remove(buildingKey);
    }
    MarkDirtyData();
}

std::vector<std::string> ResourceModel::GetFreeBuildingList() const {
    std::vector<std::string> keys;
    for (const auto& [key, count] : _dao.freeBuildingCountDic) {
        if (count > 0) keys.push_back(key);
    }
    return keys;
}

void ResourceModel::AddBuffPoint(float count) {
    _dao.buffPoint += count;
    MarkDirtyData();
}

// Takes all of `count` or nothing. False means that there were too few points.
bool ResourceModel::MinesBuffPoint(float count) {
    if (_dao.buffPoint < count) return false;
    AddBuffPoint(-count);
    return true;
}

// False means that the limit is reached and nothing was changed.
bool ResourceModel::RecordExplorePoint() {
    if (_dao.explore_point >= _tables.GetParameters().MAX_EXPLORE_POINT_COUNT) return false;
    ++_dao.explore_point;
    MarkDirtyData();
    return true;
}

// Keeps one unit per tile and appends to it. Equal keys aren't merged, so readers must add up all
// entries of a unit.
void ResourceModel::AddResourceModificationUnit(TileIndex index, const std::vector<ResourceKeyPair>& changes) {
    if (changes.empty()) return;
    auto& list = _dao.resource_modification_list;
    auto unit = std::ranges::find(list, index, &ResourceModificationDao::index);
    if (unit == list.end()) unit = list.insert(list.end(), {index, {}});
    unit->unit_list.insert(unit->unit_list.end(), changes.begin(), changes.end());
    MarkProductionChanged();
}

void ResourceModel::ChangeUpkeep(TileIndex index, const std::vector<ResourceKeyPair>& changes) {
    auto& list = _dao.resource_modification_list;
    std::vector<ResourceKeyPair> upkeep = changes;
    const auto unit = std::ranges::find(list, index, &ResourceModificationDao::index);
    if (unit != list.end()) {
        // stable_partition moves production to the front and returns the rest, so `made` holds the
        // old upkeep and not the production.
        const auto made =
            std::ranges::stable_partition(unit->unit_list, [](const auto& entry) { return entry.count > 0; });
        AddResources(upkeep, {made.begin(), made.end()});
        // The old upkeep is already in `upkeep`, so it must leave the unit before the result is
        // added again.
        unit->unit_list.erase(made.begin(), made.end());
    }
    // A relief can cancel upkeep but can't turn into production, as results of zero or more are
    // dropped.
    std::erase_if(upkeep, [](const ResourceKeyPair& entry) { return entry.count >= 0; });
    AddResourceModificationUnit(index, upkeep);
    // Needed even after AddResourceModificationUnit, which returns early if no upkeep is left.
    // Readers would then keep the old totals.
    MarkProductionChanged();
}

void ResourceModel::RemoveResourceModificationUnit(TileIndex index) {
    std::erase_if(_dao.resource_modification_list, [index](const auto& unit) { return unit.index == index; });
    MarkProductionChanged();
}

// Upkeep stays with the tile while its production is replaced. Units that end up empty are
// removed.
void ResourceModel::RemoveResourceModificationUnitPositiveOnly(TileIndex index) {
    std::erase_if(_dao.resource_modification_list, [index](ResourceModificationDao& unit) {
        if (unit.index == index) std::erase_if(unit.unit_list, [](const auto& change) { return change.count > 0; });
        return unit.unit_list.empty();
    });
    MarkProductionChanged();
}

void ResourceModel::ModifyProductionDic(const std::vector<ResourceKeyPair>& changes) {
    for (const ResourceKeyPair& change : changes) _dao.productionModifyDic[change.key] += change.count;
    MarkProductionChanged();
}

// Each change to what production depends on must come through here, because ResourceController
// compares this counter to decide whether its cached totals still hold.
void ResourceModel::MarkProductionChanged() {
    ++_productionChanges;
    MarkDirtyData();
}

// Subtracts the confirmed gains from all gains so far: 50 gained and 30 confirmed leave 20. A lost
// report therefore stays in the difference. Entries can be 0, so the caller filters them.
std::vector<ResourcePair> ResourceModel::GetUntoldGains() const {
    std::vector<ResourcePair> gains = _dao.resource_accu_count_list;
    const auto told = _gainsByPlayer.find(_setup.localPlayerId);
    if (told == _gainsByPlayer.end()) return gains;
    for (const ResourcePair& gain : told->second) AddTo(gains, gain.resource_id, -gain.count);
    return gains;
}

void ResourceModel::RecordAddResource(int64_t playerId, int resourceId, int count) {
    AddTo(_gainsByPlayer[playerId], resourceId, count);
}

// In a remote match, the scores rest only on recorded reports, so a player without any report has
// no entry.
std::vector<GameEndResourceScore> ResourceModel::GetPlayerResourceScore() const {
    if (!_setup.IsRemoteServer()) return {{_setup.localPlayerId, GetResourceScore()}};
    std::vector<GameEndResourceScore> scores;
    for (const auto& [playerId, gains] : _gainsByPlayer) scores.push_back({playerId, ScoreOf(gains)});
    return scores;
}

// Sums in 64 bits and limits the result once at the end. Gains of 30 at a score of 2 and 4 at a
// score of 5 give 80. Ids that aren't in the table count nothing.
int ResourceModel::ScoreOf(const std::vector<ResourcePair>& gains) const {
    int64_t score = 0;
    for (const ResourcePair& gain : gains) {
        const ResourceConfig* resource = _resources.At(gain.resource_id);
        if (resource) score += int64_t(resource->score) * gain.count;
    }
    return Amount(score);
}

// `_dao` follows the local player's economy, while `_gainsByPlayer` is filled from the reports of
// all players, so the two are hashed as different kinds of state.
void ResourceModel::AddToHash(StateHash& hash) const {
    hash.Own(_dao);
    hash.Shared("gainsByPlayer", _gainsByPlayer);
}

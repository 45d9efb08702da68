#include "sim/match/building_requests.h"

#include "sim/building/building_controller.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/soldiers/soldier_controller.h"

namespace {

constexpr int MostFramesOnTheWay = 100;  // An order that takes longer is lost, and must not hold a grant for ever.
constexpr const char* HeadquarterWaitsForOthers = "当所有玩家都解锁城镇中心的升级科技后，才能升级城镇中心";

}  // namespace

BuildingRequests::BuildingRequests(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _buildings(match.Need<BuildingModel>()),
      _town(match.Need<BuildingController>()),
      _worth(match.Need<BuildingWorth>()),
      _rules(match.Need<PlacementRules>()),
      _lab(match.Need<LabController>()),
      _soldiers(match.Need<SoldierController>()),
      _economy(match.Need<ResourceController>()),
      _stock(match.Need<ResourceModel>()),
      _frames(match.Need<FrameSyncService>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()) {}

bool BuildingRequests::Refuse(const char* reason) const {
    _cues.Tell<SHOW_HINT>({reason});
    return false;
}

bool BuildingRequests::IsOwn(const BuildingDao* building) const {
    return building && _setup.IsSelf(building->player_id);
}

// New buildings

bool BuildingRequests::IsBuildingCanBuildDetailed(const BuildingConfig& config) const {
    if (GetBuildingLeftCount(config) == 0 || !HasTowerInStock(config)) return false;
    return _stock.GetFreeBuildingCountByKey(config.key) > 0 ||
           (GetShortage(config).resources.empty() && _lab.IsBuildingUnlocked(config.key));
}

ResourceShortage BuildingRequests::GetShortage(const BuildingConfig& config, int count) const {
    const int paid = count - _stock.GetFreeBuildingCountByKey(config.key);
    if (paid <= 0) return {};
    std::vector<ResourceKeyPair> costs = _worth.GetBuildingCost(config);
    for (ResourceKeyPair& cost : costs) cost.count *= paid;
    std::vector<ResourceKeyPair> missing = _stock.GetLackingResources(costs);
    if (!missing.empty()) return {std::move(missing)};
    for (const ResourceKeyPair& upkeep : config.production_config.production_mines_list) {
        const int shortfall = -upkeep.count * paid - _economy.GetResProductionSpeed(upkeep.key);
        if (shortfall > 0) missing.push_back({upkeep.key, shortfall});
    }
    return {std::move(missing), true};
}

bool BuildingRequests::CanBuildAnother(const BuildingConfig& config) const {
    if (GetBuildingLeftCount(config) == 0 || !HasTowerInStock(config)) return false;
    const int count = CountOrdersOnTheirWay(config) + 1;
    return _stock.GetFreeBuildingCountByKey(config.key) >= count ||
           (GetShortage(config, count).resources.empty() && _lab.IsBuildingUnlocked(config.key));
}

bool BuildingRequests::HasTowerInStock(const BuildingConfig& config) const {
    const DefenceTowerDao* tower = _soldiers.GetDefenceTowerDaoByKey(config.key, _setup.localPlayerId);
    return !tower || tower->chargeCount > CountOrdersOnTheirWay(config);
}

BuildingAvailability BuildingRequests::IsBuildingCanBuildSimplified(const BuildingConfig& config) const {
    using enum BuildingAvailability;
    if (!_stock.CheckResourceListSatisfied(_worth.GetBuildingCost(config))) return LacksStock;
    if (!_economy.CheckProductionListSatisfied(config.production_config.production_mines_list)) return LacksProduction;
    return _lab.IsBuildingUnlocked(config.key) ? Available : NotResearched;
}

bool BuildingRequests::AddBuilding(const BuildingConfig& config, TileIndex index) {
    if (!_rules.CanBuildingBuildAt(index, config, _setup.localPlayerId) || !IsBuildingCanBuildDetailed(config))
        return Refuse("无法建造");
    return SendOrder(::AddBuilding{.configId = config.id, .index = index}, {index});
}

bool BuildingRequests::AddWalls(const BuildingConfig& config, const std::vector<TileIndex>& tiles) {
    const auto canBuild = [&](TileIndex tile) { return _rules.IsTileCanBuild(tile, config.building_type); };
    if (!std::ranges::all_of(tiles, canBuild)) return Refuse("所选位置不可建造");
    const int granted = GetBuildingLeftCount(config);
    if (granted != -1 && granted < int(tiles.size())) return Refuse("无法建造");
    if (!GetShortage(config, int(tiles.size())).resources.empty()) return Refuse("所需资源不足");
    const bool areFree = _stock.GetFreeBuildingCountByKey(config.key) >= int(tiles.size());
    if (!areFree && !_lab.IsBuildingUnlocked(config.key)) return Refuse("无法建造");
    return SendOrder(AddBuildingList{.configId = config.id, .indexList = tiles}, tiles);
}

// Only this device knows of its player's grants, so the tick cannot refuse an order beyond them: it must not be sent.
template <typename Command>
bool BuildingRequests::SendOrder(Command command, const std::vector<TileIndex>& tiles) {
    std::erase_if(_ordersOnTheirWay, [this](const SentOrder& order) { return IsLost(order); });
    const size_t earlier = _ordersOnTheirWay.size();
    for (const TileIndex tile : tiles)
        _ordersOnTheirWay.push_back({command.configId, tile, _frames.CurrentFrameIndex()});
    const bool isSent = _commands.Send(std::move(command));  // In a battle it arrives within this call.
    if (!isSent) _ordersOnTheirWay.resize(earlier);
    return isSent;
}

void BuildingRequests::OnOrderArrived(int configId, TileIndex index) {
    const auto arrived = std::ranges::find_if(
        _ordersOnTheirWay, [&](const SentOrder& order) { return order.configId == configId && order.index == index; });
    if (arrived != _ordersOnTheirWay.end()) _ordersOnTheirWay.erase(arrived);
}

bool BuildingRequests::IsLost(const SentOrder& order) const {
    return _frames.CurrentFrameIndex() - order.frame > MostFramesOnTheWay;
}

int BuildingRequests::GetBuildingLeftCount(const BuildingConfig& config) const {
    const int granted = _buildings.GetBuildingLeftCount(config);
    if (granted == -1) return -1;
    return std::max(0, granted - CountOrdersOnTheirWay(config));
}

int BuildingRequests::CountOrdersOnTheirWay(const BuildingConfig& config) const {
    return int(std::ranges::count_if(
        _ordersOnTheirWay, [&](const SentOrder& order) { return order.configId == config.id && !IsLost(order); }));
}

// Upgrades

BuildingUpgradeFailedReason BuildingRequests::CheckCanBuildingUpgradeReason(TileIndex index, int count) const {
    using enum BuildingUpgradeFailedReason;
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!IsOwn(building)) return NOT_SELF_BUILDING;
    if (building->damaged) return DAMAGED;
    if (building->building_state != BuildingStateType::BUILD_FINISHED) return WRONG_STATE;
    const BuildingConfig* next = _buildings.GetBuildingNextConfig(*building);
    if (!next) return ALREADY_MAX;
    if (!_lab.IsBuildingUnlocked(next->key)) return NOT_UNLOCKED;
    if (building->IsHeadquarter() && !_lab.IsAllPlayerUnlockHeadquarter()) return OTHER_PLAYER_NOT_UNLOCK;
    return CanPayForUpgrades(*building, count) ? OK : COST_NOT_ENOUGH;
}

bool BuildingRequests::CanPayForUpgrades(const BuildingDao& building, int count) const {
    const auto cost = _worth.GetBuildingUpgradeCostResource(building);
    return cost && _stock.CheckResourceListSatisfied(cost->resources, count) &&
           _economy.CheckProductionListSatisfied(cost->upkeep, count);
}

bool BuildingRequests::CanHeadquarterLevelUp() const {
    const BuildingDao* headquarter = _buildings.GetHeadquarter(_setup.localPlayerId);
    return headquarter && CheckCanBuildingUpgradeReason(headquarter->index) == BuildingUpgradeFailedReason::OK;
}

bool BuildingRequests::AskUpgradeBuilding(TileIndex index) {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!IsOwn(building)) return false;
    if (building->IsHeadquarter() && !_lab.IsAllPlayerUnlockHeadquarter()) return Refuse(HeadquarterWaitsForOthers);
    return true;
}

bool BuildingRequests::UpgradeBuildings(const std::vector<TileIndex>& buildings) {
    if (buildings.empty()) return false;
    switch (CheckCanBuildingUpgradeReason(buildings.front(), int(buildings.size()))) {
        using enum BuildingUpgradeFailedReason;
        case OK:
            return _commands.Send(UpgradeBuildingList{.indexList = buildings});
        case DAMAGED:
            return Refuse("建筑已损毁");
        case WRONG_STATE:
            return Refuse("建筑当前状态不可升级");
        case ALREADY_MAX:
            return Refuse("建筑已满级");
        case NOT_UNLOCKED:
            return Refuse("暂未解锁升级项");
        case COST_NOT_ENOUGH:
            return Refuse("升级所需资源不足");
        case OTHER_PLAYER_NOT_UNLOCK:
            return Refuse(HeadquarterWaitsForOthers);
        case NOT_SELF_BUILDING:
            break;
    }
    return false;
}

// Research is not asked for, and the first one stays though it is too dear: the player is told when he confirms.
std::vector<TileIndex> BuildingRequests::GetUpgradeAllBuildingList(TileIndex index) const {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) return {};
    std::vector<TileIndex> list = _buildings.GetAllSameBorderingBuildings(*building, true);
    std::erase_if(list, [this](TileIndex tile) {
        const BuildingDao* other = _buildings.GetBuildingDaoByIndex(tile);
        return !IsOwn(other) || other->damaged || other->building_state != BuildingStateType::BUILD_FINISHED;
    });
    while (list.size() > 1 && !CanPayForUpgrades(*building, int(list.size()))) list.pop_back();
    return list;
}

// Repairs and removal

bool BuildingRequests::RepairBuildings(const std::vector<TileIndex>& buildings) {
    std::vector<ResourceKeyPair> costs;
    for (const TileIndex index : buildings) {
        const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
        if (!IsOwn(building)) return false;
        if (building->health >= building->MaxHealth()) return Refuse("该建筑无需维修");
        if (_buildings.IsBuildingRepairing(index)) return Refuse("建筑已在维修中");
        AddResources(costs, building->config->res_config.repair_resource_list);
        if (!_stock.CheckResourceListSatisfied(costs)) return Refuse("维修所需资源不足");
    }
    return _commands.Send(RepairBuildingList{.indexList = buildings});
}

// One that is too dear is passed over for the sake of cheaper ones.
std::vector<TileIndex> BuildingRequests::GetRepairAllBuildingList(TileIndex index) const {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) return {};
    std::vector<TileIndex> list;
    std::vector<ResourceKeyPair> costs;
    for (const TileIndex other : _buildings.GetAllSameBorderingBuildings(*building, false)) {
        const BuildingDao* candidate = _buildings.GetBuildingDaoByIndex(other);
        if (!IsOwn(candidate) || candidate->health >= candidate->MaxHealth() || _buildings.IsBuildingRepairing(other))
            continue;
        std::vector<ResourceKeyPair> with = costs;
        AddResources(with, candidate->config->res_config.repair_resource_list);
        if (!_stock.CheckResourceListSatisfied(with)) continue;
        costs = std::move(with);
        list.push_back(other);
    }
    return list;
}

std::vector<TileIndex> BuildingRequests::AskRepairAllBuildings(TileIndex index) {
    std::vector<TileIndex> list = GetRepairAllBuildingList(index);
    if (list.empty()) Refuse("维修所需资源不足，暂无可维修建筑");
    return list;
}

bool BuildingRequests::RemoveBuildings(const std::vector<TileIndex>& buildings) {
    const auto canRemove = [this](TileIndex index) {
        const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
        return IsOwn(building) && !building->IsHeadquarter();
    };
    return std::ranges::all_of(buildings, canRemove) && _commands.Send(RemoveBuildingList{.indexList = buildings});
}

std::vector<TileIndex> BuildingRequests::GetRemoveAllBuildingList(TileIndex index) const {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) return {};
    std::vector<TileIndex> list = _buildings.GetAllSameBorderingBuildings(*building, false);
    std::erase_if(list, [this](TileIndex other) { return !IsOwn(_buildings.GetBuildingDaoByIndex(other)); });
    return list;
}

bool BuildingRequests::RemoveNaturalResource(TileIndex index) {
    const NrResourceConfig* resource = _town.GetRemovableNrResource(index);
    if (!resource) return false;
    const auto& removals = _buildings.Data().to_remove_nr_resource_list;
    if (std::ranges::find(removals, index, &RemovableNrResourceDao::index) != removals.end())
        return Refuse("该资源正在被开采");
    if (!_stock.CheckResourceListSatisfied({{resource->remove_cost_res, resource->remove_cost_num}}))
        return Refuse("所需资源不足");
    return _commands.Send(::RemoveNaturalResource{.index = index});
}

#include "sim/match/building_requests.h"

#include "sim/building/building_controller.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/soldiers/soldier_controller.h"

namespace {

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
      _stock(match.Need<ResourceModel>()),
      _orders(match.Need<SentOrders>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()) {}

bool BuildingRequests::Refuse(const char* reason) const {
    _cues.Tell<SHOW_HINT>({reason});
    return false;
}

bool BuildingRequests::IsOwn(const BuildingDao* building) const {
    return building && _setup.IsSelf(building->player_id);
}

bool BuildingRequests::IsBuildingCanBuildDetailed(const BuildingConfig& config) const {
    if (GetBuildingLeftCount(config) == 0 || !HasTowerInStock(config)) return false;
    return CountFreeBuildings(config) > 0 ||
           (GetShortage(config).resources.empty() && _lab.IsBuildingUnlocked(config.key));
}

ResourceCost BuildingRequests::GetCost(const BuildingConfig& config) const {
    return {_worth.GetBuildingCost(config), config.production_config.production_mines_list};
}

int BuildingRequests::CountFreeBuildings(const BuildingConfig& config) const {
    return _stock.GetFreeBuildingCountByKey(config.key) - _orders.CountFreeBuildings(config.id);
}

ResourceShortage BuildingRequests::GetShortage(const BuildingConfig& config, int count) const {
    const int paid = count - CountFreeBuildings(config);
    return paid > 0 ? _orders.GetShortage(GetCost(config), paid) : ResourceShortage();
}

int BuildingRequests::GetBuildingLeftCount(const BuildingConfig& config) const {
    const int granted = _buildings.GetBuildingLeftCount(config);
    return granted == -1 ? -1 : std::max(0, granted - _orders.CountBuildings(config.id));
}

bool BuildingRequests::HasTowerInStock(const BuildingConfig& config) const {
    const DefenceTowerDao* tower = _soldiers.GetDefenceTowerDaoByKey(config.key, _setup.localPlayerId);
    return !tower || tower->chargeCount > _orders.CountBuildings(config.id);
}

BuildingAvailability BuildingRequests::IsBuildingCanBuildSimplified(const BuildingConfig& config) const {
    using enum BuildingAvailability;
    const ResourceShortage shortage = _orders.GetShortage(GetCost(config));
    if (!shortage.resources.empty()) return shortage.isDaily ? LacksProduction : LacksStock;
    return _lab.IsBuildingUnlocked(config.key) ? Available : NotResearched;
}

bool BuildingRequests::AddBuilding(const BuildingConfig& config, TileIndex index) {
    if (!_rules.CanBuildingBuildAt(index, config, _setup.localPlayerId) || !IsBuildingCanBuildDetailed(config))
        return Refuse("无法建造");
    return OrderBuildings(::AddBuilding{.configId = config.id, .index = index}, config, 1);
}

bool BuildingRequests::AddWalls(const BuildingConfig& config, const std::vector<TileIndex>& tiles) {
    const auto canBuild = [&](TileIndex tile) { return _rules.IsTileCanBuild(tile, config.building_type); };
    if (!std::ranges::all_of(tiles, canBuild)) return Refuse("所选位置不可建造");
    const int granted = GetBuildingLeftCount(config);
    if (granted != -1 && granted < int(tiles.size())) return Refuse("无法建造");
    if (!GetShortage(config, int(tiles.size())).resources.empty()) return Refuse("所需资源不足");
    const bool areFree = CountFreeBuildings(config) >= int(tiles.size());
    if (!areFree && !_lab.IsBuildingUnlocked(config.key)) return Refuse("无法建造");
    return OrderBuildings(AddBuildingList{.configId = config.id, .indexList = tiles}, config, int(tiles.size()));
}

// Does not check whether the player can pay. Callers must do that first.
template <typename Command>
bool BuildingRequests::OrderBuildings(Command command, const BuildingConfig& config, int count) {
    const int free = std::clamp(CountFreeBuildings(config), 0, count);
    return _orders.Send(std::move(command), {GetCost(config), count - free, config.id, free});
}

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
    return cost && _orders.CanPay(*cost, count);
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
            return SendUpgrades(buildings);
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

bool BuildingRequests::SendUpgrades(const std::vector<TileIndex>& buildings) {
    const auto cost = _worth.GetBuildingUpgradeCostResource(*_buildings.GetBuildingDaoByIndex(buildings.front()));
    return _orders.Send(UpgradeBuildingList{.indexList = buildings}, {*cost, int(buildings.size())});
}

std::vector<TileIndex> BuildingRequests::GetUpgradeAllBuildingList(TileIndex index) const {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) return {};
    std::vector<TileIndex> list = _buildings.GetAllSameBorderingBuildings(*building, true);
    std::erase_if(list, [this](TileIndex tile) {
        const BuildingDao* other = _buildings.GetBuildingDaoByIndex(tile);
        return !IsOwn(other) || other->damaged || other->building_state != BuildingStateType::BUILD_FINISHED;
    });
    // Keeps one building even if it is too expensive.
    while (list.size() > 1 && !CanPayForUpgrades(*building, int(list.size()))) list.pop_back();
    return list;
}

bool BuildingRequests::RepairBuildings(const std::vector<TileIndex>& buildings) {
    ResourceCost cost;
    for (const TileIndex index : buildings) {
        const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
        if (!IsOwn(building)) return false;
        if (building->health >= building->MaxHealth()) return Refuse("该建筑无需维修");
        if (_buildings.IsBuildingRepairing(index)) return Refuse("建筑已在维修中");
        AddResources(cost.resources, building->config->res_config.repair_resource_list);
        if (!_orders.CanPay(cost)) return Refuse("维修所需资源不足");
    }
    return _orders.Send(RepairBuildingList{.indexList = buildings}, {cost});
}

// Skips buildings that are too expensive, because the next ones may be cheaper.
std::vector<TileIndex> BuildingRequests::GetRepairAllBuildingList(TileIndex index) const {
    const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (!building) return {};
    std::vector<TileIndex> list;
    ResourceCost cost;
    for (const TileIndex other : _buildings.GetAllSameBorderingBuildings(*building, false)) {
        const BuildingDao* candidate = _buildings.GetBuildingDaoByIndex(other);
        if (!IsOwn(candidate) || candidate->health >= candidate->MaxHealth() || _buildings.IsBuildingRepairing(other))
            continue;
        ResourceCost with = cost;
        AddResources(with.resources, candidate->config->res_config.repair_resource_list);
        if (!_orders.CanPay(with)) continue;
        cost = std::move(with);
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
    const ResourceCost cost = {{{resource->remove_cost_res, resource->remove_cost_num}}};
    if (!_orders.CanPay(cost)) return Refuse("所需资源不足");
    return _orders.Send(::RemoveNaturalResource{.index = index}, {cost});
}

#include "sim/match/order_balances.h"

#include "sim/building/building_payments.h"
#include "sim/units/progress/level_up_controller.h"

namespace {

void AddProduction(ResourceBalance& balance, const std::vector<ResourceKeyPairBuff>& production, int sign) {
    for (const ResourceKeyPairBuff& change : production)
        AddResources(balance.perDay, {change.ToResourceKeyPair()}, sign);
}

}  // namespace

OrderBalances::OrderBalances(Scope& match)
    : _buildings(match.Need<BuildingModel>()),
      _worth(match.Need<BuildingWorth>()),
      _payments(match.Need<BuildingPayments>()),
      _economy(match.Need<ResourceController>()),
      _experience(match.Need<LevelUpController>()) {}

ResourceBalance OrderBalances::OfRemoving(const std::vector<TileIndex>& buildings) const {
    return Sum(buildings, [this](const BuildingDao& building, ResourceBalance& balance) {
        AddResources(balance.stock, _payments.GetRefund(building));
        AddResources(balance.stock, {{"exp", _experience.GetBuildingRemoveExp(building)}}, -1);
        if (building.working) AddResources(balance.stock, _economy.GetHeldResources(building), -1);
        AddProduction(balance, _economy.GetBuildingProductionList(building.index), -1);
    });
}

ResourceBalance OrderBalances::OfUpgrading(const std::vector<TileIndex>& buildings) const {
    return Sum(buildings, [this](const BuildingDao& building, ResourceBalance& balance) {
        const auto cost = _worth.GetBuildingUpgradeCostResource(building);
        if (!cost) return;
        AddResources(balance.stock, cost->resources);
        AddResources(balance.perDay, cost->upkeep);
    });
}

ResourceBalance OrderBalances::OfRepairing(const std::vector<TileIndex>& buildings) const {
    return Sum(buildings, [this](const BuildingDao& building, ResourceBalance& balance) {
        AddResources(balance.stock, building.config->res_config.repair_resource_list);
        if (building.working) return;
        AddResources(balance.stock, _economy.GetHeldResources(building));
        AddProduction(balance, _economy.CalculateBuildingProductionList(building), 1);
    });
}

template <typename Count>
ResourceBalance OrderBalances::Sum(const std::vector<TileIndex>& buildings, Count count) const {
    ResourceBalance balance;
    for (const TileIndex index : buildings) {
        if (const BuildingDao* building = _buildings.GetBuildingDaoByIndex(index)) count(*building, balance);
    }
    for (auto* changes : {&balance.stock, &balance.perDay})
        std::erase_if(*changes, [](const ResourceKeyPair& change) { return change.count == 0; });
    return balance;
}

#include "sim/building/building_payments.h"

#include "sim/data/lookups/map_custom_args.h"
#include "sim/data/text_colors.h"
#include "sim/math/random_helper.h"

BuildingPayments::BuildingPayments(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()),
      _worth(match.Need<BuildingWorth>()),
      _texts(match.Need<Localization>()),
      _stock(match.Need<ResourceModel>()),
      _cues(match.Need<Cues>()),
      _rateGivenBack(Fix::Parse(GetMapCustomArgByKey(match, "rm_bd_res")).value_or(0)) {}

void BuildingPayments::PayForBuilding(BuildingDao& building) {
    if (!_setup.IsSelf(building.player_id)) return;
    const std::string& key = building.config->key;
    if (_stock.GetFreeBuildingCountByKey(key) > 0) {
        _stock.AddFreeBuilding(key, -1);
        building.was_free_build = true;
        return;
    }
    const int seed = int(_timer.CurrentTime()) * 100 + building.index.x + building.index.y;
    if (RandomHelper::RandomFix01(seed) < _buffs.GetGlobalBuffData().BuildReturnResourceRate()) {
        const std::string effect = Miscs::SetEmphasizeColor(_texts.Translate("本次建造返还全部资源"));
        _cues.Show<SHOW_MESSAGE>({"建造{0}时触发了效果：{1}", {_texts.GetBuildingNameByKey(key), effect}});
        return;
    }
    Pay(building.paid_list, _worth.GetBuildingCost(*building.config));
    _stock.AddResourceModificationUnit(building.index, building.config->production_config.production_mines_list);
}

void BuildingPayments::PayForUpgrade(BuildingDao& building) {
    const auto cost = _worth.GetBuildingUpgradeCostResource(building);
    if (!cost) return;
    Pay(building.upgrade_paid_list, cost->resources);
    _stock.ChangeUpkeep(building.index, cost->upkeep);
}

void BuildingPayments::PayForRepair(const BuildingDao& building) {
    _stock.OnMakeResourceModification(building.config->res_config.repair_resource_list);
}

void BuildingPayments::Pay(std::vector<ResourceKeyPair>& paid, const std::vector<ResourceKeyPair>& costs) {
    _stock.OnMakeResourceModification(costs);
    AddResources(paid, costs);
}

void BuildingPayments::OnUpgradeFinished(BuildingDao& building) {
    AddResources(building.paid_list, std::exchange(building.upgrade_paid_list, {}));
}

void BuildingPayments::OnUpgradeLost(BuildingDao& building) {
    if (building.upgrade_paid_list.empty()) return;
    _stock.OnMakeResourceModificationStaticOnly(std::exchange(building.upgrade_paid_list, {}), true);
    std::vector<ResourceKeyPair> upkeep;
    if (const auto cost = _worth.GetBuildingUpgradeCostResource(building)) AddResources(upkeep, cost->upkeep, -1);
    _stock.ChangeUpkeep(building.index, upkeep);
}

std::vector<ResourceKeyPair> BuildingPayments::GetRefund(const BuildingDao& building) const {
    std::vector<ResourceKeyPair> refund;
    AddResources(refund, building.paid_list, -1);
    if (building.building_state == BuildingStateType::NOT_BUILDING) return refund;
    AddResources(refund, building.upgrade_paid_list, -1);
    for (ResourceKeyPair& paid : refund) {
        if (_stock.IsResourceStatic(paid.key)) continue;
        paid.count = building.damaged ? 0 : Mathd::CeilToInt(_rateGivenBack * paid.count);
    }
    return refund;
}

void BuildingPayments::GiveBack(const BuildingDao& building) {
    _stock.RemoveResourceModificationUnit(building.index);
    const bool isBegun = building.building_state != BuildingStateType::NOT_BUILDING;
    if (building.was_free_build && building.config && !isBegun) _stock.AddFreeBuilding(building.config->key, 1);
    _stock.OnMakeResourceModification(GetRefund(building));
}

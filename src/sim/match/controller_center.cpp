#include "sim/match/controller_center.h"

#include "sim/building/building_controller.h"
#include "sim/building/building_life.h"
#include "sim/building/building_payments.h"
#include "sim/building/placement_rules.h"
#include "sim/units/soldiers/soldier_controller.h"

ControllerCenter::ControllerCenter(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>()),
      _soldiers(match.Need<SoldierController>()),
      _rules(match.Need<PlacementRules>()),
      _buildings(match.Need<BuildingModel>()),
      _town(match.Need<BuildingController>()),
      _life(match.Need<BuildingLife>()),
      _payments(match.Need<BuildingPayments>()),
      _stock(match.Need<ResourceModel>()),
      _cues(match.Need<Cues>()) {
    auto& commands = match.Need<Commands>();
    commands.Handle<AddBuilding>(
        [this](const auto& command) { OnInputAddBuildings(command.playerId, command.configId, {command.index}); });
    commands.Handle<AddBuildingList>(
        [this](const auto& command) { OnInputAddBuildings(command.playerId, command.configId, command.indexList); });
    commands.Handle<UpgradeBuildingList>([this](const auto& command) {
        CarryOut(&ControllerCenter::UpgradeBuilding, command.playerId, command.indexList);
    });
    commands.Handle<RepairBuildingList>([this](const auto& command) {
        CarryOut(&ControllerCenter::RepairBuilding, command.playerId, command.indexList);
    });
    commands.Handle<RemoveBuildingList>([this](const auto& command) {
        CarryOut(&ControllerCenter::RemoveBuilding, command.playerId, command.indexList);
    });
    commands.Handle<::CutInLine>(
        [this](const auto& command) { CarryOut(&ControllerCenter::CutInLine, command.playerId, {command.index}); });
    commands.Handle<RemoveNaturalResource>(
        [this](const auto& command) { OnInputRemoveNaturalResource(command.playerId, command.index); });
}

// Ignores commands that have become impossible. For example, another player may have built there first.
void ControllerCenter::OnInputAddBuildings(int64_t playerId, int configId, const std::vector<TileIndex>& tiles) {
    const BuildingConfig* config = _tables.Of(playerId).Get<BuildingConfig>().At(configId);
    if (!config || config->building_type == BuildingTypeType::HEADQUARTER) return;  // The command is invalid.
    for (const TileIndex index : tiles) {
        if (!_soldiers.CheckCanBuildDefenceTower(config->key, playerId) ||
            !_rules.CanBuildingBuildAt(index, *config, playerId))
            continue;
        BuildingDao& building = _life.Add(*config, playerId, index);
        if (building.building_state == BuildingStateType::NOT_BUILDING) _payments.PayForBuilding(building);
    }
}

void ControllerCenter::CarryOut(Order order, int64_t playerId, const std::vector<TileIndex>& buildings) {
    for (const TileIndex index : buildings) {
        BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
        if (building && building->BelongToSamePlayer(playerId)) (this->*order)(playerId, *building);
    }
}

void ControllerCenter::UpgradeBuilding(int64_t playerId, BuildingDao& building) {
    if (building.damaged) return Refuse(playerId, "损毁的建筑不可进行升级");
    if (building.building_state != BuildingStateType::BUILD_FINISHED) return Refuse(playerId, "当前状态不可升级");
    if (!_buildings.GetBuildingNextConfig(building)) return;
    if (IsSelf(playerId)) _payments.PayForUpgrade(building);
    _town.UpgradeBuilding(building);
}

void ControllerCenter::RepairBuilding(int64_t playerId, BuildingDao& building) {
    if (building.health >= building.MaxHealth() || _buildings.IsBuildingRepairing(building.index)) return;
    if (IsSelf(playerId)) _payments.PayForRepair(building);
    _town.RepairBuilding(building);
}

void ControllerCenter::RemoveBuilding(int64_t, BuildingDao& building) {
    if (!building.IsHeadquarter()) _life.Remove(building);
}

void ControllerCenter::CutInLine(int64_t, BuildingDao& building) {
    if (building.IsWaitingForWorker()) _town.CutInLine(building.index);
}

void ControllerCenter::OnInputRemoveNaturalResource(int64_t playerId, TileIndex index) {
    const NrResourceConfig* resource = _town.GetRemovableNrResource(index);
    if (!resource) return;
    if (_buildings.GetRemovableNrResourceByIndex(index)) return Refuse(playerId, "该资源正在被开采");
    if (IsSelf(playerId))
        _stock.OnMakeResourceModificationStaticOnly({{resource->remove_cost_res, resource->remove_cost_num}});
    _town.RemoveNaturalResource(index, playerId);
}

void ControllerCenter::Refuse(int64_t playerId, const char* reason) {
    if (IsSelf(playerId)) _cues.Tell<SHOW_HINT>({reason});
}

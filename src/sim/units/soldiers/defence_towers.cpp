#include "sim/units/soldiers/defence_towers.h"

#include <algorithm>

#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/units/soldiers/army_news.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/soldier_model.h"

DefenceTowers::DefenceTowers(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _buildings(match.Need<BuildingModel>()),
      _buffs(match.Need<GameBuffController>()),
      _stock(match.Need<ResourceModel>()),
      _model(match.Need<SoldierModel>()),
      _news(match.Need<ArmyNews>()),
      _bonds(match.Need<Bonds>()) {
    auto& events = match.Need<EventBus>();
    events.Listen<ON_ADD_BUILDING>(*this, [this](const BuildingArg& building) { OnAddBuilding(building); });
    events.Listen<ON_REAL_REMOVE_BUILDING>(*this, [this](const BuildingArg& building) { OnRemoveBuilding(building); });
}

DefenceTowerDao* DefenceTowers::AddDefenceTower(std::string_view key, int64_t playerId) {
    DefenceTowerDao* tower = _model.AddDefenceTower(key, playerId);
    if (!tower) return nullptr;
    _bonds.OnAddNewBondTag(tower->config->tag_1, playerId);
    _bonds.OnAddNewBondTag(tower->config->tag_2, playerId);
    _buffs.OnChangeBuffs({}, BuffsAtLevel(*tower), playerId);
    _news.OnTowerAdded(*tower);
    return tower;
}

void DefenceTowers::UpgradeDefenceTower(DefenceTowerDao& tower, bool fromBuff) {
    if (tower.IsMaxLevel()) return;
    SetLevel(tower, tower.level + 1);
    if (tower.IsMaxLevel() && !fromBuff && _setup.IsSelf(tower.player_id))
        _stock.OnMakeResourceModification({{_tables.Of(LocalPlayer).GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY, -1}});
    _news.OnTowerUpgraded(tower);
}

void DefenceTowers::DowngradeDefenceTower(DefenceTowerDao& tower) {
    if (tower.level == 0) return;
    SetLevel(tower, tower.level - 1);
    _model.Change().downgraded_soldier_group_id_list.push_back(tower.id);
}

void DefenceTowers::SetLevel(DefenceTowerDao& tower, int level) {
    const std::vector<int> before = BuffsAtLevel(tower);
    tower.level = level;
    _buffs.OnChangeBuffs(before, BuffsAtLevel(tower), tower.player_id);
    _news.OnTowerLevelChanged(tower);
}

std::vector<int> DefenceTowers::BuffsAtLevel(const DefenceTowerDao& tower) const {
    const BuildingWeaponConfig* weapon = _model.GetBuildingWeaponConfig(tower, tower.level);
    return weapon ? weapon->buffs : std::vector<int>();
}

// Refills each stock by one tower at a time. A full stock does not charge.
void DefenceTowers::UpdateDefenceTowerCharge(Fix now) {
    for (DefenceTowerDao& tower : _model.GetDefenceTowerList()) {
        if (tower.chargeCount < tower.MaxChargeCount()) {
            if (now - tower.chargeStartTime < tower.config->charge_duration) continue;
            ++tower.chargeCount;
        }
        tower.chargeStartTime = now;
    }
}

void DefenceTowers::CountUnits() {
    for (DefenceTowerDao& tower : _model.GetDefenceTowerList()) tower.unitCount = 0;
    for (const BuildingDao* building : _buildings.GetBuildingList()) {
        if (building->config->building_type != BuildingTypeType::ATTACK || building->damaged) continue;
        if (DefenceTowerDao* tower = KindOf(building->config_id, building->player_id)) ++tower->unitCount;
    }
}

DefenceTowerDao* DefenceTowers::KindOf(int buildingConfigId, int64_t ownerId) {
    for (DefenceTowerDao& tower : _model.GetDefenceTowerList()) {
        if (tower.building->id == buildingConfigId && tower.player_id == _buildings.CaretakerOf(ownerId)) return &tower;
    }
    return nullptr;
}

void DefenceTowers::OnAddBuilding(const BuildingArg& building) {
    DefenceTowerDao* tower = KindOf(building.configId, building.playerId);
    if (!tower) return;
    ++tower->buildingCount;
    tower->chargeCount = std::max(0, tower->chargeCount - 1);
}

// Towers that were built before their kind was unlocked are not counted, so the count could fall below 0.
void DefenceTowers::OnRemoveBuilding(const BuildingArg& building) {
    if (DefenceTowerDao* tower = KindOf(building.configId, building.playerId))
        tower->buildingCount = std::max(0, tower->buildingCount - 1);
}

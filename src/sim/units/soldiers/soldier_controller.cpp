#include "sim/units/soldiers/soldier_controller.h"

#include <algorithm>
#include <vector>

#include "engine/base/log.h"
#include "sim/building/building_model.h"
#include "sim/commands/commands.h"
#include "sim/ecs/base/building_blows.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/units/soldiers/army_news.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

int CountLivingSoldiers(const SoldierGroupDao& group) {
    return int(std::ranges::count(group.soldiers, false, &SoldierDao::IsDead));
}

// The number of upgrades that the list asks for, limited to the unit's last level.
int PredefinedUpgrades(const auto* unit, const std::vector<int>& levels, size_t place) {
    return unit && place < levels.size() ? std::min(levels[place], unit->LevelsLeft()) : 0;
}

}  // namespace

SoldierController::SoldierController(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _buildings(match.Need<BuildingModel>()),
      _bonds(match.Need<Bonds>()),
      _cues(match.Need<Cues>()),
      _entities(match.Need<SoldierBehaviourSystem>()),
      _model(match.Need<SoldierModel>()),
      _news(match.Need<ArmyNews>()),
      _groups(match.Need<SoldierGroups>()),
      _towers(match.Need<DefenceTowers>()) {
    for (const LocalPlayerInfo& player : _setup.players) _fightUnitCountByPlayer[player.PlayerId] = 0;
    HandleCommands(match.Need<Commands>());
    ListenToEntities();
}

void SoldierController::HandleCommands(Commands& commands) {
    commands.Handle<AddSoldierGroup>([this](const AddSoldierGroup& command) {
        if (RefusesNewUnit(command.playerId)) return;
        const bool hasName = _model.GetSoldierLeaderNameConfigById(command.leaderNameId);
        const int nameId = hasName ? command.leaderNameId : _model.GenerateGroupNameId();
        if (!_groups.AddSoldierGroup(command.configId, nameId, command.playerId))
            LogWarning("Player {} cannot raise a group of row {}", command.playerId, command.configId);
    });
    commands.Handle<UpgradeSoldierGroup>([this](const UpgradeSoldierGroup& command) {
        SoldierGroupDao* group = _model.GetSoldierGroupById(command.groupId);
        if (group && group->playerId == command.playerId) return _groups.UpgradeSoldierGroup(*group, false);
        LogWarning("Player {} has no group {} to upgrade", command.playerId, command.groupId);
    });
    commands.Handle<UnlockDefenceTower>([this](const UnlockDefenceTower& command) {
        if (RefusesNewUnit(command.playerId)) return;
        const DefenceTowerDao* tower = _towers.AddDefenceTower(command.key, command.playerId);
        if (!tower) return LogWarning("Player {} cannot unlock such a tower", command.playerId);
        _news.PlayVoice(*tower);
        if (IsSelf(command.playerId)) _events.Ask<ON_TRAINING>({"addDefenseTower", command.key});
    });
    commands.Handle<UpgradeDefenceTower>([this](const UpgradeDefenceTower& command) {
        DefenceTowerDao* tower = _model.GetDefenceTowerDaoByKey(command.key, command.playerId);
        if (tower) return _towers.UpgradeDefenceTower(*tower, false);
        LogWarning("Player {} has no such tower to upgrade", command.playerId);
    });
}

// In cooperation, devices can't check whether another player has paid for a unit. They only enforce the limit.
bool SoldierController::RefusesNewUnit(int64_t playerId) const {
    if (_setup.mode != GameMode::Cooperation || _model.HasRoomForUnit(playerId)) return false;
    LogWarning("Player {} has no room for another unit", playerId);
    return true;
}

// Updates the army's records with what the entities report.
void SoldierController::ListenToEntities() {
    ListenEvent<ON_SOLDIER_TARGET_SET>([this](const SoldierTargetArg& order) {
        SoldierDao* soldier = _model.GetSoldierById(order.soldierId);
        if (!soldier) return;
        soldier->target = order.target;
        soldier->forceMoveToTarget = true;
    });
    ListenEvent<ON_SOLDIER_POSITIONS>([this](const std::vector<SoldierPosition>& positions) {
        for (const auto& [soldierId, position] : positions) {
            if (SoldierDao* soldier = _model.GetSoldierById(soldierId)) soldier->position = position;
        }
    });
    ListenEvent<ON_SOLDIER_HEALTH_CHANGED>([this](const SoldierHealthArg& report) {
        if (SoldierDao* soldier = _model.GetSoldierById(report.soldierId)) soldier->health = report.health;
    });
    ListenEvent<ON_SOLDIER_DEAD>(
        [this](const SoldierDeadArg& death) { _groups.OnSoldierDead(death.soldierId, death.position); });
    ListenEvent<ON_SOLDIER_DAMAGE_DEALT>(
        [this](const SoldierDamageArg& dealt) { _model.RecordDamage(dealt.key, dealt.damage); });
    ListenEvent<ON_BUILDING_HURT_ENEMY>(
        [this](const BuildingHurtEnemyInfo& hit) { _damageByBuildingRow[hit.ConfigId] += hit.Damage; });
}

const DefenceTowerDao* SoldierController::GetDefenceTowerDaoByKey(std::string_view key, int64_t ownerId) const {
    return _model.GetDefenceTowerDaoByKey(key, _buildings.CaretakerOf(ownerId));
}

bool SoldierController::CheckCanBuildDefenceTower(std::string_view buildingKey, int64_t ownerId) const {
    const DefenceTowerDao* tower = GetDefenceTowerDaoByKey(buildingKey, ownerId);
    return !tower || tower->chargeCount > 0;
}

int SoldierController::GetDefenceTowerUnitCount(std::string_view key, int64_t ownerId) const {
    const DefenceTowerDao* tower = GetDefenceTowerDaoByKey(key, ownerId);
    return tower ? tower->unitCount : 0;
}

int SoldierController::GetDefenceTowerSameTagCount(std::string_view key, int64_t ownerId) const {
    const DefenceTowerDao* tower = GetDefenceTowerDaoByKey(key, ownerId);
    return tower ? _bonds.GetSameTagCount(*tower) : 0;
}

int SoldierController::GetAllFightUnitCount(int64_t ownerId) const {
    const auto count = _fightUnitCountByPlayer.find(_buildings.CaretakerOf(ownerId));
    return count == _fightUnitCountByPlayer.end() ? 0 : count->second;
}

void SoldierController::OnStart() {
    _groups.SpawnSavedSoldiers();
    if (_setup.predefinedSave && _setup.predefinedSave->SoldierPredefineData)
        RaisePredefinedArmy(*_setup.predefinedSave->SoldierPredefineData);
}

void SoldierController::RaisePredefinedArmy(const SoldierPredefine& army) {
    const int64_t owner = _setup.mode == GameMode::Cooperation ? _buildings.CaretakerOf(Everybody) : PlayerId();
    _cues.Tell<ENABLE_ALERT_VIEW>({false});
    for (size_t place = 0; place < army.SoldierGroupList.size(); ++place) {
        SoldierGroupDao* group =
            _groups.AddSoldierGroup(army.SoldierGroupList[place], _model.GenerateGroupNameId(), owner);
        for (int left = PredefinedUpgrades(group, army.SoldierGroupLevelList, place); left > 0; --left)
            _groups.UpgradeSoldierGroup(*group, false);
    }
    for (size_t place = 0; place < army.DefenceTowerList.size(); ++place) {
        DefenceTowerDao* tower = _towers.AddDefenceTower(army.DefenceTowerList[place], owner);
        for (int left = PredefinedUpgrades(tower, army.DefenceTowerLevelList, place); left > 0; --left)
            _towers.UpgradeDefenceTower(*tower, false);
    }
    _cues.Tell<ENABLE_ALERT_VIEW>({true});
}

void SoldierController::OnFixedUpdate(Fix currentTime, Fix) {
    _groups.UpdateSoldierReborn(currentTime);
    _towers.UpdateDefenceTowerCharge(currentTime);
    CalculateFightUnitCount();
    UpdateSoldierCountForECS();
}

void SoldierController::CalculateFightUnitCount() {
    for (auto& [player, count] : _fightUnitCountByPlayer) count = 0;
    for (const SoldierGroupDao& group : _model.GetSoldierGroupList())
        _fightUnitCountByPlayer[group.playerId] += CountLivingSoldiers(group);
    _towers.CountUnits();
    for (const DefenceTowerDao& tower : _model.GetDefenceTowerList())
        _fightUnitCountByPlayer[tower.player_id] += tower.unitCount;
}

void SoldierController::UpdateSoldierCountForECS() {
    for (const SoldierGroupDao& group : _model.GetSoldierGroupList()) {
        const int living = CountLivingSoldiers(group), all = _fightUnitCountByPlayer[group.playerId];
        const int sameBond = _bonds.GetSameTagCount(group);
        for (const SoldierDao* soldier : group.soldiers)
            _entities.SetSoldierGroupInfoById(soldier->soldier_id, living, all, sameBond);
    }
}

void SoldierController::OnTickEnd() {
    for (auto& [row, damage] : _damageByBuildingRow) {
        const BuildingConfig* tower = _tables.Get<BuildingConfig>().At(row);
        if (tower && damage != 0) _model.RecordDamage(tower->key, damage);
        damage = 0;
    }
}

void SoldierController::AddToHash(StateHash& hash) const {
    _model.AddToHash(hash);
    _groups.AddToHash(hash);
}

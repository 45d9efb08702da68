/*
 * Turns building and kill events into changes of the local player's experience in LevelUpModel,
 * and keeps the peers informed of the total. Finishing and upgrading a building add experience,
 * and removing it takes experience back. Damage and recovery move only the separate sum for ruins.
 * Every few ticks the total is compared with the last one reported, and a difference is sent as a
 * command, whose handler stores it in the model.
 */
#include "sim/units/progress/level_up_controller.h"

#include "sim/building/building_events.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/building/building_worth.h"
#include "sim/commands/commands.h"
#include "sim/core/achievement_events.h"
#include "sim/core/cues.h"
#include "sim/core/resource_events.h"
#include "sim/ecs/enemies/kill_rewards.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/progress_events.h"
#include "sim/units/soldiers/army_events.h"

namespace {

constexpr int TicksBetweenExpUploads = 5;

}  // namespace

LevelUpController::LevelUpController(Scope& match)
    : ControllerBasic(match),
      _buildings(match.Need<BuildingModel>()),
      _worth(match.Need<BuildingWorth>()),
      _model(match.Need<LevelUpModel>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()) {
    ListenEvent<ADD_EXP>([this](const AddExpArg& gain) { AddExp(gain.exp, gain.building); });
    ListenEvent<ADD_KILL_COUNT>([this](const AddKillCountArg& kills) { AddKillCount(kills.Count); });
    ListenToBuildings();
    _commands.Handle<SyncTotalExp>([this](const SyncTotalExp& told) {
        // Stores the total under the sender's id. Negative values are dropped.
        if (told.expFixRaw >= 0) _model.SyncTotalExp(told.playerId, Fix::FromRaw(told.expFixRaw));
    });
}

void LevelUpController::AddExp(Fix exp, std::optional<TileIndex> building) {
    if (exp == Fix::Zero) return;
    if (building) {
        // Losses show no icon. The icon gets whole points, so a gain of 7.5 shows 7, while the
        // model adds the full 7.5.
        if (exp > Fix::Zero) _cues.Show<GENERATE_EXP_ICON_ON_BUILDING>({{"exp", Mathd::FloorToInt(exp)}, *building});
        _model.ModifyTotalBuildingExp(exp);
    }
    _model.AddExp(exp);
}

void LevelUpController::AddKillCount(int count) {
    if (count <= 0) return;
    _model.AddKillCount(count);
    if (!_setup.lesson.inLesson) _events.Ask<RECORD_TASK_PROGRESS>({"kill_enemy", count});
}

void LevelUpController::ListenToBuildings() {
    // Dereferences the lookup, so the building must still be in the model when the event is
    // raised. The listeners capture this lambda by copy, because it is a local of this method.
    const auto recordOf = [this](const BuildingArg& building) -> const BuildingDao& {
        return *_buildings.GetBuildingDaoByIndex(building.index);
    };
    ListenEvent<ON_BUILDING_FINISH>([=, this](const OnBuildingFinishArg& building) {
        // Upgrades are left out here, because OnBuildingUpgrade has already added their
        // difference.
        if (IsSelf(building.playerId) && !building.IsUpgrade) OnBuildingFinish(recordOf(building));
    });
    ListenEvent<ON_BUILDING_DAMAGED>([=, this](const BuildingArg& building) {
        if (IsSelf(building.playerId)) CountRuin(recordOf(building), 1);
    });
    ListenEvent<ON_BUILDING_RECOVERED>([=, this](const BuildingArg& building) {
        if (IsSelf(building.playerId)) CountRuin(recordOf(building), -1);
    });
    ListenEvent<BEFORE_BUILDING_UPGRADE>([this](const BuildingDao& building) {
        if (IsSelf(building.player_id)) OnBuildingUpgrade(building);
    });
    ListenEvent<BEFORE_BUILDING_REMOVE>([this](const BuildingDao& building) {
        if (IsSelf(building.player_id)) OnBuildingRemove(building);
    });
}

// Adds the two gains separately, so that each of them shows an icon.
void LevelUpController::OnBuildingFinish(const BuildingDao& building) {
    AddExp(_worth.CalculateBuildingAddExp(building), building.index);
    AddExp(_worth.CalculateBuildingBorderingAddExp(building), building.index);
}

void LevelUpController::OnBuildingUpgrade(const BuildingDao& building) {
    // Runs before the upgrade, while the building still has its old config. If the old level is
    // worth 30 and the next one 50, 20 points are added. A next config must exist.
    const int next = _worth.CalculateBuildingAddExp(*_buildings.GetBuildingNextConfig(building), building.index);
    AddExp(next - _worth.CalculateBuildingAddExp(building), building.index);
}

void LevelUpController::OnBuildingRemove(const BuildingDao& building) {
    AddExp(-GetBuildingRemoveExp(building), building.index);
    // Takes a ruin out of the damaged sum too, or GetDamagedExpRatio would go on counting a
    // building that is gone.
    if (building.damaged) CountRuin(building, -1);
}

int LevelUpController::GetBuildingRemoveExp(const BuildingDao& building) const {
    // Up to the BUILDING state there is nothing to take back, and AddExp ignores the 0.
    if (building.building_state <= BuildingStateType::BUILDING) return 0;
    return _worth.CalculateBuildingAddExp(building) + _worth.CalculateBuildingBorderingAddExp(building);
}

void LevelUpController::CountRuin(const BuildingDao& building, int sign) {
    _model.ModifyDamagedBuildingExp(sign * _worth.CalculateBuildingAddExp(building));
}

void LevelUpController::OnUnscaledFixedUpdate(Fix, Fix) {
    // With 5 ticks between uploads, the check runs on ticks 0, 5, 10 and so on.
    if (_ticks++ % TicksBetweenExpUploads == 0) CheckUploadExpChange();
}

// Sends the player's total experience to all peers, including this one, if it has changed.
void LevelUpController::CheckUploadExpChange() {
    const Fix total = _model.CalculateTotalExp();
    // Before the first report the known total is empty, which differs from every number, so even a
    // total of 0 is sent once.
    if (_setup.IsRemoteServer() && _model.GetKnownTotalExp(PlayerId()) != total)
        _commands.Send(SyncTotalExp{.expFixRaw = total.Raw()});
}

void LevelUpController::AddToHash(StateHash& hash) const { _model.AddToHash(hash); }

/*
 * Turns unlock commands, tower events and the data of predefined maps into changes of LabModel,
 * and working labs into experience. Discoveries go through UnlockLabItem, which stores a
 * headquarters level for whichever player made them but changes the research itself only for the
 * local player. The lab queries read the building list anew on each call, so no state about labs
 * is kept here.
 */
#include "sim/units/progress/lab_controller.h"

#include <algorithm>

#include "sim/building/building_model.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/core/resource_events.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/progress_events.h"
#include "sim/units/soldiers/army_events.h"

namespace {

constexpr std::string_view LAST_LAB_UPDATE_TIME_KEY = "LAST_LAB_UPDATE_TIME";
constexpr int LabUpdateInterval = 20;

}  // namespace

LabController::LabController(Scope& match)
    : ControllerBasic(match),
      _buildings(match.Need<BuildingModel>()),
      _model(match.Need<LabModel>()),
      _notes(match.Need<DataUtil>()),
      _cues(match.Need<Cues>()) {
    // The command handler keeps a reference to this table, so the table must outlive the handler.
    const auto& items = match.Need<MatchTables>().Of(LocalPlayer).Get<LabItemConfig>();
    match.Need<Commands>().Handle<UnlockLab>([this, &items](const UnlockLab& command) {
        if (const LabItemConfig* item = items.Find(command.key)) UnlockLabItem(item->id, command.playerId);
    });
    ListenEvent<ON_UNLOCK_DEFENCE_TOWER>(
        [this](const OnUnlockDefenceTowerArg& tower) { _model.UnlockDefenceTowerBuilding(std::string(tower.key)); });
}

bool LabController::IsBuildingUnlocked(std::string_view buildingKey) const {
    return _model.IsBuildingUnlocked(buildingKey);
}

// A player who has left no longer holds the others back. With the headquarters at level 2, each
// remaining player needs a stored level of at least 3.
bool LabController::IsAllPlayerUnlockHeadquarter() const {
    return _setup.IsBattleMode() || std::ranges::all_of(_setup.players, [this](const LocalPlayerInfo& player) {
               return _model.PermitsNextHeadquarter(player.PlayerId, _buildings.Data().headquarterLevel) ||
                      _events.Ask<HAS_PLAYER_LEFT>({player.PlayerId}).result;
           });
}

void LabController::UnlockLabItem(int id, int64_t playerId) {
    const LabItemConfig* item = _model.GetLabItemConfigByIndex(id);
    if (!item) return;
    if (playerId == LocalPlayer) playerId = PlayerId();
    // Must come before the IsSelf check, because IsAllPlayerUnlockHeadquarter needs the levels of
    // the other players too. At headquarters level 1, this stores 2.
    if (item->IsHeadQuarterTech()) _model.PermitHeadquarterLevel(playerId, _buildings.Data().headquarterLevel + 1);
    if (!IsSelf(playerId)) return;
    _notes.SetIntegerByKey("UNLOCKED_LAB_ITEM", 1);
    // The model changes first, so that listeners who ask it during the event or the cue find the
    // item unlocked.
    _model.UnlockLabItem(*item);
    _events.Ask<ON_UNLOCK_LAB_ITEM>({id});
    _cues.Tell<ON_UNLOCK_LAB_ITEM>({id});
}

bool LabController::IsLabAvailable() const {
    return std::ranges::any_of(_buildings.GetBuildingList(), [this](const BuildingDao* building) {
        return building->building_state >= BuildingStateType::BUILD_FINISHED && !building->damaged &&
               _model.GetLabConfigByKey(building->config->key);
    });
}

std::vector<const BuildingDao*> LabController::GetWorkingLabBuildingList() const {
    std::vector<const BuildingDao*> labs;
    for (const BuildingDao* building : _buildings.GetBuildingList()) {
        if (building->working && _model.GetLabConfigByKey(building->config->key)) labs.push_back(building);
    }
    return labs;
}

int LabController::GetCurrentResearchPointSpeed() const {
    int speed = 0;
    for (const BuildingDao* lab : GetWorkingLabBuildingList()) speed += SpeedOf(*lab);
    return speed;
}

// Needs a building with a row in LabConfig, as the pointer is not checked.
// GetWorkingLabBuildingList lets only such buildings through.
int LabController::SpeedOf(const BuildingDao& lab) const { return _model.GetLabConfigByKey(lab.config->key)->speed; }

// The discoveries of a predefined map count for all players.
void LabController::OnStart() {
    if (!_setup.predefinedSave || !_setup.predefinedSave->LabPredefineData) return;
    for (const int id : _setup.predefinedSave->LabPredefineData->UnlockLabIds) {
        // Checked once per item, before the loop over the players. Inside that loop, the local
        // player's own unlock would make it skip the players who follow.
        if (_model.IsLabItemUnlocked(id)) continue;
        for (const LocalPlayerInfo& player : _setup.players) UnlockLabItem(id, player.PlayerId);
    }
}

void LabController::OnFixedUpdate(Fix currentTime, Fix) {
    if (!_notes.TakeTurn(LAST_LAB_UPDATE_TIME_KEY, LabUpdateInterval, currentTime)) return;
    for (const BuildingDao* lab : GetWorkingLabBuildingList())
        _events.Ask<ADD_EXP>({.exp = SpeedOf(*lab), .building = lab->index});
}

void LabController::AddToHash(StateHash& hash) const { _model.AddToHash(hash); }

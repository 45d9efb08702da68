/*
 * Turns building, lab and alert events into one-time announcements of introductions. The
 * controller's listeners reduce an event to a trigger type and at most one row key, Detect
 * compares these with the supplied moments, and RaiseSystemIntro drops the keys that the model's
 * saved record already holds. Until Supply has filled the moments, events raise nothing.
 */
#include "sim/match/system_intros.h"

#include <algorithm>

#include "sim/core/cues.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/units/progress/progress_events.h"

using enum SystemDetectTriggerType;

void SystemIntroModel::Supply(std::vector<SystemIntroConfig> intros, std::vector<SystemDetectConfig> moments) {
    _intros = std::move(intros);
    _moments = std::move(moments);
}

const SystemIntroConfig* SystemIntroModel::GetSystemIntroConfigByKey(std::string_view key) const {
    const auto found = std::ranges::find(_intros, key, &SystemIntroConfig::key);
    // Points into _intros, so the result must not be used after the next Supply.
    return found == _intros.end() ? nullptr : &*found;
}

bool SystemIntroModel::HasRaisedIntro(std::string_view key) const {
    return std::ranges::count(_dao.triggerdSystemList, key) > 0;
}

void SystemIntroModel::SetTriggered(std::string_view key) {
    _dao.triggerdSystemList.emplace_back(key);
    MarkDirtyData();
}

// Does not save an empty record, because LoadRun would then refuse older runs.
void SystemIntroModel::OnSyncSave() {
    if (!_dao.triggerdSystemList.empty()) ModelBasic::OnSyncSave();
}

SystemIntroController::SystemIntroController(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>()),
      _model(match.Need<SystemIntroModel>()),
      _cues(match.Need<Cues>()) {
    // The listeners copy this lambda, because they outlive the constructor in which it is a local.
    const auto keyOf = [this](const BuildingArg& building) -> std::string_view {
        return _tables.Of(LocalPlayer).Get<BuildingConfig>().At(building.configId)->key;
    };
    ListenEvent<ON_ADD_BUILDING>([=, this](const BuildingArg& building) { Detect(BuildingStart, keyOf(building)); });
    ListenEvent<ON_BUILDING_FINISH>(
        [=, this](const OnBuildingFinishArg& building) { Detect(BuildingFinish, keyOf(building)); });
    ListenEvent<ON_UNLOCK_LAB_ITEM>([this](const OnUnlockLabItemArg& discovery) {
        Detect(UnlockLabItem, _tables.Of(LocalPlayer).Get<LabItemConfig>().At(discovery.id)->key);
    });
    ListenEvent<ON_ENEMY_GENERATE_ALERT>([this] { Detect(EnemyAttackAlert); });
}

// Raises the introductions that wait for this event. An empty `subject` matches all.
void SystemIntroController::Detect(SystemDetectTriggerType type, std::string_view subject) {
    for (const SystemDetectConfig& moment : _model.Moments()) {
        // A moment with an empty `param` matches only events without a subject, such as the alert.
        if (moment.trigger_type == type && (subject.empty() || std::ranges::count(moment.param, subject) > 0))
            RaiseSystemIntro(moment.raise_system_key);
    }
}

void SystemIntroController::RaiseSystemIntro(const std::string& key) {
    if (_model.HasRaisedIntro(key)) return;
    // Records the key before telling, so a listener that causes the same trigger again ends at the
    // check above.
    _model.SetTriggered(key);
    _cues.Tell<ON_SYSTEM_INTRO_RAISED>({key});
}

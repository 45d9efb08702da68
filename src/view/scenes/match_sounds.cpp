#include "view/scenes/match_sounds.h"

#include "sim/building/building_events.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/soldiers/army_events.h"
#include "view/map/day_and_night.h"
#include "view/sound/audio_manager.h"

MatchSounds::MatchSounds(Scope& scene)
    : _match(scene.Need<MatchView>()), _day(scene.Need<DayAndNight>()), _audio(scene.Need<AudioManager>()) {}

void MatchSounds::Created() {
    _audio.inGuideScene = _match.Read<MatchSetup>().lesson.inLesson;

    auto& events = GetScope().Need<EventBus>();
    events.Listen<PLAY_MUSIC>(*this, [this](const MusicArg& music) { _audio.Play(music.key); });
    events.Listen<PLAY_SOLDIER_DUBBING>(*this, [this](const RoleDubbingArg& soldier) {
        _audio.PlayRoleDubbingBySoldierKey(soldier.key, soldier.position.ToVector3());
    });
    events.Listen<PLAY_BUILDING_DUBBING>(*this, [this](const RoleDubbingArg& tower) {
        _audio.PlayRoleDubbingByBuildingKey(tower.key, tower.position.ToVector3());
    });

    // The player never builds the headquarters, so its sound plays when its ruin is repaired.
    events.Listen<ON_BUILDING_FINISH>(*this, [this](const OnBuildingFinishArg& building) {
        if (ConfigOf(building).building_type != BuildingTypeType::HEADQUARTER) PlayBuilding(building);
    });
    events.Listen<ON_BUILDING_RECOVERED>(*this, [this](const BuildingArg& building) {
        if (ConfigOf(building).building_type == BuildingTypeType::HEADQUARTER) PlayBuilding(building);
    });
}

void MatchSounds::Updated() {
    if (_isNight == _day.IsNight()) return;
    _isNight = _day.IsNight();
    _audio.Play(*_isNight ? "night_environment" : "day_environment");
}

// Stops the sounds of the surroundings. The music goes on until the next scene brings its own.
void MatchSounds::Destroyed() {
    constexpr float FadeSeconds = 1;
    _audio.StopEnvironment(FadeSeconds);
    _audio.inGuideScene = false;
}

const BuildingConfig& MatchSounds::ConfigOf(const BuildingArg& building) const {
    return *GetScope().Need<Configurator>().Get<BuildingConfig>().At(building.configId);
}

void MatchSounds::PlayBuilding(const BuildingArg& building) {
    if (_match.Read<FrameSyncService>().IsCatchingFrame()) return;
    const BuildingConfig& config = ConfigOf(building);
    const Vector3 position = MapAlgorithms::GetTilePositionByTileIndex(building.index);
    if (config.building_type == BuildingTypeType::ATTACK)
        return _audio.PlayRoleDubbingByBuildingKey(config.key, position);
    _audio.Play("sfx_" + config.key, position);
}

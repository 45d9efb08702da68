#pragma once

#include <string>

#include "engine/record/json.h"
#include "sim/building/building_events.h"
#include "sim/building/resource_controller.h"
#include "sim/core/data_util.h"
#include "sim/map/map_controller.h"
#include "sim/map/map_events.h"

class FrameSyncService;
class EnemyModel;

// The properties of the match that are sent with each event of InGameEvents.
struct InGameProperties {
    int map_id = 0;  // Not the map's id, but the place of its generator in MAP_GENERATOR_KEYS.
    int map_seed = 0;
    int wave_count = 0;
    int game_mode = 0;  // 0: alone, 1: endless run, 2: battle, 3: cooperative.
    int ink_pro_total = 0;
    int ink_pro_training = 0;
    int difficulty = 0;
    RECORD(InGameProperties, map_id, map_seed, wave_count, game_mode, ink_pro_total, ink_pro_training, difficulty)
};

// A cue: an analytics event. `Args` contains the properties of this kind of event, as JSON.
struct TrackInGameEventArg {
    std::string EventKey;
    std::string Args;
    InGameProperties properties;
};
struct TRACK_IN_GAME_EVENT : EventWith<TrackInGameEventArg> {};

// Sends analytics events about the match. Lessons send nothing.
class InGameEvents : public ControllerBasic {
public:
    explicit InGameEvents(Scope& match);

    // `args` is sent as JSON, so its type needs a RECORD.
    template <typename Args>
    void Track(const char* eventKey, const Args& args) {
        if (!_setup.lesson.inLesson)
            _cues.Show<TRACK_IN_GAME_EVENT>({eventKey, WriteJson(args), CreateInGameSuperProperty()});
    }

    // The match's current properties.
    InGameProperties CreateInGameSuperProperty() const;

private:
    void TrackBattleStart(Vector3d position);

    const GameTimer& _timer;
    const FrameSyncService& _frames;
    DataUtil& _notes;
    const MapModel& _land;
    const MapController& _map;
    const ResourceController& _economy;
    const EnemyModel& _waves;
    Cues& _cues;
};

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

// What the analytics want to know of the match with each event. Its sender adds the account's "game_id".
struct InGameProperties {
    int map_id = 0;  // The way in which its land is made.
    int map_seed = 0;
    int wave_count = 0;
    int game_mode = 0;  // 0: alone, 1: an endless run, 2: a battle, 3: together.
    int ink_pro_total = 0;
    int ink_pro_training = 0;
    int difficulty = 0;
    RECORD(InGameProperties, map_id, map_seed, wave_count, game_mode, ink_pro_total, ink_pro_training, difficulty)
};

// Something of interest that happened, with its own properties in JSON. A cue.
struct TrackInGameEventArg {
    std::string EventKey;
    std::string Args;
    InGameProperties properties;
};
struct TRACK_IN_GAME_EVENT : EventWith<TrackInGameEventArg> {};

// Tells the analytics what players do in the match: match.Need<InGameEvents>(). Nothing is told of lessons.
class InGameEvents : public ControllerBasic {
public:
    explicit InGameEvents(Scope& match);

    // `args` is a record.
    template <typename Args>
    void Track(const char* eventKey, const Args& args) {
        if (!_setup.lesson.inLesson)
            _cues.Show<TRACK_IN_GAME_EVENT>({eventKey, WriteJson(args), CreateInGameSuperProperty()});
    }

    // For a screen that has something to tell.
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

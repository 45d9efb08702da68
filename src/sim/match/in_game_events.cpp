#include "sim/match/in_game_events.h"

#include "sim/commands/commands.h"
#include "sim/ecs/enemies/enemy_dead_system.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

constexpr std::string_view LastReportedWaveKey = "LAST_REPORTED_BATTLE_EVENT_WAVE_ID";

struct BattleEvent {
    std::string reason;
    std::vector<int> soldier_list;
    RECORD(BattleEvent, reason, soldier_list)
};

struct BattleStart {
    float pos_x = 0, pos_y = 0;
    RECORD(BattleStart, pos_x, pos_y)
};

struct BuildFinished {
    int building_id = 0, index_x = 0, index_y = 0;
    bool upgrade = false;
    RECORD(BuildFinished, building_id, index_x, index_y, upgrade)
};

struct Explored {
    struct Middle {
        float x = 0, y = 0;
        RECORD(Middle, x, y)
    };
    Middle index;
    int accu_tile_count = 0;
    RECORD(Explored, index, accu_tile_count)
};

Explored::Middle MiddleOf(const std::vector<TileIndex>& tiles) {
    Explored::Middle sum;
    for (const TileIndex tile : tiles) sum = {sum.x + float(tile.x), sum.y + float(tile.y)};
    return {sum.x / float(tiles.size()), sum.y / float(tiles.size())};
}

}  // namespace

InGameEvents::InGameEvents(Scope& match)
    : ControllerBasic(match),
      _timer(match.Need<GameTimer>()),
      _frames(match.Need<FrameSyncService>()),
      _notes(match.Need<DataUtil>()),
      _land(match.Need<MapModel>()),
      _map(match.Need<MapController>()),
      _economy(match.Need<ResourceController>()),
      _waves(match.Need<EnemyModel>()),
      _cues(match.Need<Cues>()) {
    ListenEvent<AFTER_GAME_INITIALIZED>([this, &army = match.Need<SoldierModel>()] {
        Track("battle_event", BattleEvent{.reason = _timer.CurrentTime() <= 1 ? "game_start" : "game_continue",
                                          .soldier_list = army.GetSoldierTypeList()});
    });
    ListenEvent<ON_TRAINING>([this](const TrainingArg& training) { Track("train", training); });
    ListenEvent<ON_BUFF_TRAINING>([this](const BuffTrainingArg& training) { Track("train", training); });
    ListenEvent<ON_BUILDING_FINISH>([this](const OnBuildingFinishArg& building) {
        Track("build_finished",
              BuildFinished{building.configId, building.index.x, building.index.y, building.IsUpgrade});
    });
    ListenEvent<ON_EXPLORATION>([this](const ExplorationArg& exploration) {
        if (IsSelf(exploration.playerId))
            Track("explore", Explored{MiddleOf(exploration.tiles), _map.GetCurrentUnlockTileCount()});
    });
    ListenEvent<ON_ENEMY_DEAD_EFFECTS>([this](const Vector3d& position) { TrackBattleStart(position); });
}

// Tracks at most one event for each wave.
void InGameEvents::TrackBattleStart(Vector3d position) {
    if (position.x < 0 || _frames.IsCatchingFrame()) return;
    const int wave = _waves.GetCurrentEnemyGenerateId();
    if (_notes.GetIntegerByKey(LastReportedWaveKey, -2) == wave) return;
    _notes.SetIntegerByKey(LastReportedWaveKey, wave);
    Track("battle_start", BattleStart{float(position.x), float(position.z)});
}

InGameProperties InGameEvents::CreateInGameSuperProperty() const {
    const int mode = _setup.IsBattleMode()     ? 2
                     : _setup.IsRemoteServer() ? 3
                                               : _setup.mapType == GameMapType::EndlessMap;
    const int training = _notes.GetIntegerByKey("MILITARY_COST_INK_PRO", 0);
    return {.map_id = _setup.generatorIndex,
            .map_seed = _land.Data().seed,
            .wave_count = _waves.GetCurrentEnemyGenerateId() + 1,
            .game_mode = mode,
            .ink_pro_total = training + _economy.GetResProductionSpeed("ink"),
            .ink_pro_training = training,
            .difficulty = _setup.difficulty};
}

#pragma once

#include "sim/core/game_timer.h"

// The data of a run that the menus show, or that are needed to continue it.
struct SummaryModelDao {
    int hero_id = 0;
    Fix time_ticks;                     // The match time when the run was saved.
    int64_t game_start_time_stamp = 0;  // In Unix seconds of the server. The next field uses the device's clock.
    int64_t last_play_time_stamp = 0;
    int generator_id = 0;
    GameMapType map_type = GameMapType::FreeMap;
    GameMode online_game_mode = GameMode::Cooperation;
    int map_id = 0;
    int typed_map_id = 0;
    int difficulty = 0;
    int difficulty_level = 0;
    GameSavePathType save_path_type = GameSavePathType::Normal;
    std::vector<int> game_selection_list;
    std::vector<int> random_buff_list;
    int seed = 0;
    int64_t player_id = 0;  // The player who began the run. All records of the run use this id.
    RECORD(SummaryModelDao, hero_id, time_ticks, game_start_time_stamp, last_play_time_stamp, generator_id, map_type,
           online_game_mode, map_id, typed_map_id, difficulty, difficulty_level, save_path_type, game_selection_list,
           random_buff_list, seed, player_id)
};

// Null for a new run.
std::optional<SummaryModelDao> ReadSummary(const RunSave& save);

// The setup for continuing a run, with the players' current cards. A run with one player keeps that player's id, even
// if another player continues it.
MatchSetup ContinueRun(const RunSave& save, MatchSetup setup);

class SummaryModel : public ModelBasic<SummaryModelDao> {
public:
    explicit SummaryModel(Scope& match);

private:
    void OnSyncSave() override;

    const GameTimer& _timer;
};

#pragma once

#include "sim/core/game_timer.h"

// The data to show a run in the menus, and to continue it.
struct SummaryModelDao {
    int hero_id = 0;
    Fix time_ticks;                     // The match time when the run was saved.
    int64_t game_start_time_stamp = 0;  // When the run began, in Unix seconds.
    int64_t last_play_time_stamp = 0;   // By the device's clock, in Unix seconds.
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
    int64_t player_id = 0;  // The player who began the run.
    RECORD(SummaryModelDao, hero_id, time_ticks, game_start_time_stamp, last_play_time_stamp, generator_id, map_type,
           online_game_mode, map_id, typed_map_id, difficulty, difficulty_level, save_path_type, game_selection_list,
           random_buff_list, seed, player_id)
};

// Null for a new run.
std::optional<SummaryModelDao> ReadSummary(const RunSave& save);

// The setup for continuing a run. A run with one player keeps the id of the player who began it.
MatchSetup ContinueRun(const RunSave& save, MatchSetup setup);

class SummaryModel : public ModelBasic<SummaryModelDao> {
public:
    explicit SummaryModel(Scope& match);

private:
    void OnSyncSave() override;

    const GameTimer& _timer;
};

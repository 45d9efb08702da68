#pragma once

#include "sim/core/game_timer.h"

// What the menus tell of a run, and what it takes to go on with it beside its documents.
struct SummaryModelDao {
    int hero_id = 0;
    Fix time_ticks;                     // The match time of the save.
    int64_t game_start_time_stamp = 0;  // By the server's clock, and the next by the device's, in Unix seconds.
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
    int64_t player_id = 0;  // Who began it: the id by which all its records know their owner.
    RECORD(SummaryModelDao, hero_id, time_ticks, game_start_time_stamp, last_play_time_stamp, generator_id, map_type,
           online_game_mode, map_id, typed_map_id, difficulty, difficulty_level, save_path_type, game_selection_list,
           random_buff_list, seed, player_id)
};

// Nullopt for a new run.
std::optional<SummaryModelDao> ReadSummary(const RunSave& save);

// The setup of a run that goes on: that with which it began. Only the players come anew, with the cards that they have
// by now. A solitary run goes to whoever continues it, who plays it under the id with which it began.
MatchSetup ContinueRun(const RunSave& save, MatchSetup setup);

// Writes the summary with each save.
class SummaryModel : public ModelBasic<SummaryModelDao> {
public:
    explicit SummaryModel(Scope& match);

private:
    void OnSyncSave() override;

    const GameTimer& _timer;
};

#include "sim/match/summary_model.h"

#include <chrono>

namespace {

constexpr const char* File = "summary.json";
constexpr const char* Key = "summary_model";

// Only for display. No rule may depend on the time of day.
int64_t NowInUnixSeconds() {
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace

std::optional<SummaryModelDao> ReadSummary(const RunSave& save) {
    const std::string* document = save.GetDocumentByKey(File, Key);
    if (!document) return std::nullopt;
    SummaryModelDao summary;
    ReadJson(*document, summary, Key);
    return summary;
}

MatchSetup ContinueRun(const RunSave& save, MatchSetup setup) {
    const std::optional<SummaryModelDao> summary = ReadSummary(save);
    if (!summary) return setup;
    if (setup.players.size() == 1) setup.localPlayerId = setup.players[0].PlayerId = summary->player_id;
    for (LocalPlayerInfo& player : setup.players) {
        if (setup.IsSelf(player.PlayerId)) player.heroId = summary->hero_id;
    }
    setup.mapType = summary->map_type;
    setup.mapId = summary->map_id;
    setup.typedMapId = summary->typed_map_id;
    setup.generatorIndex = summary->generator_id;
    setup.seed = summary->seed;
    setup.difficulty = summary->difficulty;
    setup.difficultyLevel = summary->difficulty_level;
    setup.selectionList = summary->game_selection_list;
    setup.randomBuffs = summary->random_buff_list;
    setup.savePathType = summary->save_path_type;
    setup.startTime = summary->game_start_time_stamp;
    setup.predefinedSave.reset();
    return setup;
}

SummaryModel::SummaryModel(Scope& match) : ModelBasic(match, File, Key), _timer(match.Need<GameTimer>()) {
    if (IsRestored()) return;
    const auto& setup = match.Need<MatchSetup>();
    const LocalPlayerInfo* player = setup.FindPlayer(setup.localPlayerId);
    _dao = {
        .hero_id = player ? player->heroId : 0,
        .time_ticks = _timer.CurrentTime(),
        .game_start_time_stamp = setup.startTime,
        .last_play_time_stamp = NowInUnixSeconds(),
        .generator_id = setup.generatorIndex,
        .map_type = setup.mapType,
        .online_game_mode = setup.IsBattleMode() ? GameMode::Battle : GameMode::Cooperation,
        .map_id = setup.mapId,
        .typed_map_id = setup.typedMapId,
        .difficulty = setup.difficulty,
        .difficulty_level = setup.difficultyLevel,
        .save_path_type = setup.savePathType,
        .game_selection_list = setup.selectionList,
        .random_buff_list = setup.randomBuffs,
        .seed = setup.seed,
        .player_id = setup.localPlayerId,
    };
}

void SummaryModel::OnSyncSave() {
    if (_dao.time_ticks != _timer.CurrentTime()) {  // Only if the match has advanced.
        _dao.time_ticks = _timer.CurrentTime();
        _dao.last_play_time_stamp = NowInUnixSeconds();
        MarkDirtyData();
    }
    ModelBasic::OnSyncSave();
}

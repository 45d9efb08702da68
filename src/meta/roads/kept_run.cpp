#include "meta/roads/kept_run.h"

#include "engine/base/log.h"
#include "online/loading/loading_manager.h"
#include "sim/core/consts.h"
#include "sim/match/data_center.h"

namespace {

void RequireSummary(const RunSave& save) {
    if (!save.IsNew() && !ReadSummary(save)) throw std::runtime_error("it has no summary");
}

// Reads the saved run's summary.
Task<KeptRun> ReadKeptRun(DataCenter& runs, GameSavePathType kind) {
    try {
        const std::optional<RunSave> save = co_await runs.LoadSaveAsync(kind, RequireSummary);
        if (!save || save->IsNew()) co_return KeptRun();
        co_return KeptRun{KeptRun::State::Found, ReadSummary(*save).value()};
    } catch (const std::exception& error) {
        LogWarning("The kept run cannot be opened: {}", error.what());
        co_return KeptRun{KeptRun::State::Unreadable, {}};
    }
}

}  // namespace

Task<KeptRun> FindKeptRun(Scope& scope, GameSavePathType kind) {
    auto* runs = scope.Find<DataCenter>();
    if (!runs) co_return KeptRun();
    co_return co_await ReadKeptRun(*runs, kind);
}

int DayOf(const SummaryModelDao& run) { return int(run.time_ticks / Consts::GameUpdateDuration) + 1; }

void ContinueKeptRun(LoadingManager& loading, const SummaryModelDao& run) {
    loading.SetSceneGameData({.MapType = run.map_type,
                              .SavePathType = run.save_path_type,
                              .MapId = run.map_id,
                              .TypedMapId = run.typed_map_id,
                              .Difficulty = run.difficulty,
                              .DifficultyLevel = run.difficulty_level,
                              .GeneratorIndex = run.generator_id,
                              .RandomBuffList = run.random_buff_list});
    loading.LoadGameScene(run.save_path_type, {});
}

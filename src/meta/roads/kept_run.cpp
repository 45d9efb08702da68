#include "meta/roads/kept_run.h"

#include "online/loading/loading_manager.h"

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

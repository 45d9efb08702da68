/*
 * Checks the current task at regular turns, pays its reward once its count is reached, and then
 * picks the next one by priority and prerequisites. Task rows name their check and their closing
 * action as strings, which are looked up in `_functions`. Which tasks are finished and which is
 * current is kept in LevelUpModel, while `_line` holds what was last shown. Listeners hear of the
 * line only when it differs from the previous one.
 */
#include "sim/units/progress/level_tasks.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/core/resource_events.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/map/map_controller.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/prerequisites.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

constexpr std::string_view LAST_CHECK_TASK_STATUS_KEY = "LAST_CHECK_TASK_STATUS_KEY";

// Whether `later` is the row `level` itself, or can be reached from it by upgrades.
bool LeadsTo(const Table<BuildingConfig>& rows, int level, int later) {
    // The step limit ends the walk if upgrades form a circle. With rows 1, 2 and 3 in a chain,
    // level 1 reaches 3 after two steps, but 3 doesn't lead back to 1.
    for (size_t step = 0; step < rows.Rows().size() && level != later; ++step) {
        const BuildingConfig* row = rows.At(level);
        if (!row) return false;
        level = row->next;
    }
    return level == later;
}

bool IsInState(const BuildingDao& building, BuildingStateType state) {
    using enum BuildingStateType;
    // A building that waits for its upgrade or is being upgraded still counts as finished, so that
    // starting an upgrade doesn't lower a task's count.
    const bool isUpgraded = building.building_state == WAIT_UPGRADING || building.building_state == UPGRADING;
    return building.building_state == state || (state == BUILD_FINISHED && isUpgraded);
}

// Counts all players' buildings at this level or a later one, without ruins. `level` is the id of the level's row.
int CountBuildings(const BuildingModel& buildings, const Table<BuildingConfig>& rows, int level,
                   BuildingStateType state) {
    return int(std::ranges::count_if(buildings.GetBuildingList(), [&](const BuildingDao* building) {
        return !building->damaged && IsInState(*building, state) && LeadsTo(rows, level, building->config_id);
    }));
}

}  // namespace

LevelTasks::LevelTasks(Scope& match)
    : ControllerBasic(match),
      _tasks(match.Need<MatchTables>().Of(LocalPlayer).Get<TaskConfig>()),
      _buildingRows(match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>()),
      _model(match.Need<LevelUpModel>()),
      _stock(match.Need<ResourceModel>()),
      _times(match.Need<DataUtil>()),
      _cues(match.Need<Cues>()) {
    for (const TaskConfig& task : _tasks) _byPriority.push_back(&task);
    // Puts the highest priority first. The stable sort keeps tasks of equal priority in table
    // order, which makes PickNextTask predictable.
    std::ranges::stable_sort(_byPriority, std::greater(), &TaskConfig::priority);
    DefineTaskFunctions(match);
    ListenEvent<ON_GAME_OVER>([this](const GameOverArg& end) { _isGameWin = end.win; });
}

void LevelTasks::DefineTaskFunctions(Scope& match) {
    const auto& buildings = match.Need<BuildingModel>();
    const auto& map = match.Need<MapController>();
    // The functions share one signature so that a task row can name any of them. Those that need
    // no arguments ignore both. The captured references must stay valid as long as this object
    // runs tasks.
    _functions["check_building_count"] = [this, &buildings](int configId, int state) {
        return CountBuildings(buildings, _buildingRows, configId, BuildingStateType(state));
    };
    _functions["check_soldier_group_count"] = [this, &army = match.Need<SoldierModel>()](int, int) {
        return int(std::ranges::count(army.GetSoldierGroupList(), PlayerId(), &SoldierGroupDao::playerId));
    };
    _functions["check_enemy_dead_count"] = [this](int, int) { return _model.GetKillCount(); };
    _functions["check_game_win"] = [this](int, int) { return int(_isGameWin); };
    _functions["check_tile_unlock_count"] = [&map](int, int) { return map.GetCurrentUnlockTileCount(); };
    // Called for its effect when a task names it as `complete_lambda`. FinishTask ignores the -1.
    _functions["alert_first_enemy"] = [&alerts = match.Need<WaveAlerts>()](int, int) {
        alerts.OpenFirstEnemyAlert();
        return -1;
    };
}

void LevelTasks::OnUnscaledFixedUpdate(Fix currentTime, Fix) {
    if (_times.TakeTurn(LAST_CHECK_TASK_STATUS_KEY, Fix::Half, currentTime, -1)) CheckTaskStatus();
}

void LevelTasks::CheckTaskStatus() {
    if (_setup.lesson.inLesson) return;
    TaskLine line = _line;
    // The line disappears once every task is finished, and also if the table is empty.
    line.visible =
        !std::ranges::all_of(_tasks, [this](const TaskConfig& task) { return _model.IsTaskFinished(task.id); });
    line.complete = false;
    if (line.visible) {
        const TaskConfig* task = _tasks.At(_model.GetCurrentTask());
        // After a completed task, the line still shows that task in this pass, so that listeners
        // see it as complete. The task picked here appears in the next pass at the earliest.
        if (!task || CheckTask(*task, line)) PickNextTask();
    }
    // The exchange stores the new line and returns the old one for the comparison.
    if (std::exchange(_line, line) != line) _cues.Tell<ON_TASK_LINE_CHANGE>(line);
}

// Returns whether the task is complete. If so, ends it and gives the reward. An invalid task ends without a reward.
bool LevelTasks::CheckTask(const TaskConfig& task, TaskLine& line) {
    const auto function = _functions.find(task.lambda);
    // For tasks whose key begins with "building_", the first argument must be the id of a building
    // row. Otherwise the count could never rise.
    const bool lacksBuilding = task.key.starts_with("building_") && !_buildingRows.At(task.lambda_arg_0);
    if (function == _functions.end() || lacksBuilding) {
        if (function != _functions.end()) LogError("error task building config for taskId: {}", task.id);
        FinishTask(task);
        return false;
    }
    line.taskId = task.id;
    line.count = function->second(task.lambda_arg_0, task.lambda_arg_1);
    // With a `complete_count` of 3, a count of 2 keeps the task open, and 3 or more completes it.
    line.complete = line.count >= task.complete_count;
    if (!line.complete) return false;
    _stock.OnMakeResourceModification(PairResources(task.reward_resource_keys, task.reward_resource_counts));
    if (task.reward_exp > 0) _events.Ask<ADD_EXP>({.exp = task.reward_exp});
    FinishTask(task);
    return true;
}

void LevelTasks::FinishTask(const TaskConfig& task) {
    // A name without a function is skipped, and the task still ends.
    if (const auto function = _functions.find(task.complete_lambda); function != _functions.end())
        function->second(-1, -1);
    _model.OnCurrentTaskFinished();
}

void LevelTasks::PickNextTask() {
    const auto isFinished = [this](int id) { return _model.IsTaskFinished(id); };
    // The list is sorted, so the first match has the highest priority among the tasks that can
    // start now. If none can, -1 is stored, and later passes search again because that id has no
    // row.
    const auto next = std::ranges::find_if(_byPriority, [&](const TaskConfig* task) {
        return !isFinished(task->id) && MeetsPrerequisites(task->prerequisite, isFinished);
    });
    _model.SetCurrentTask(next == _byPriority.end() ? -1 : (*next)->id);
}

#pragma once

#include <functional>
#include <map>
#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/table.h"
#include "sim/units/progress/progress_events.h"

class Cues;
class DataUtil;
class LevelUpModel;
class ResourceModel;
struct BuildingConfig;

// Gives the local player small tasks, one at a time, with a reward for each. Lessons have no tasks.
class LevelTasks : public ControllerBasic {
public:
    explicit LevelTasks(Scope& match);

    const TaskLine& GetTaskLine() const { return _line; }

    void OnStart() override { CheckTaskStatus(); }
    void OnUnscaledFixedUpdate(Fix currentTime, Fix deltaTime) override;

private:
    void DefineTaskFunctions(Scope& match);
    void CheckTaskStatus();
    bool CheckTask(const TaskConfig& task, TaskLine& line);
    void FinishTask(const TaskConfig& task);
    void PickNextTask();

    const Table<TaskConfig>& _tasks;
    const Table<BuildingConfig>& _buildingRows;
    LevelUpModel& _model;
    ResourceModel& _stock;
    DataUtil& _times;
    Cues& _cues;
    std::vector<const TaskConfig*> _byPriority;
    // The keys are function names, as in TaskConfig::lambda.
    std::map<std::string_view, std::function<int(int, int)>> _functions;
    TaskLine _line;
    bool _isGameWin = false;
};

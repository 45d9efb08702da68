#pragma once

#include <deque>
#include <set>

#include "engine/time/beat.h"
#include "view/hud/status/ui_guide_task_item.h"
#include "view/lessons/guide_stage.h"
#include "view/lessons/guide_tasks.h"

class GuideLevelBase;

// Shows the goals of a lesson in the HUD's line, one after the other.
class GuideTaskLine : public Component {
private:
    struct TaskShowingInfo {
        const GuideStepTaskBase* task;  // Owned by the lesson's steps.
        bool Finished = false;
    };

    void Started() override;
    void Updated() override;
    void OnTaskStarted(const GuideStepTaskBase& task);
    void OnTaskFinished(const GuideStepTaskBase& task);
    void Report(int taskId);

    std::optional<GuideStage> _stage;
    Ref<UIGuideTaskItem> _item;
    std::deque<TaskShowingInfo> _taskShowingQueue;
    std::set<int> _reportedIdSet;
    Beat _updates;
    std::optional<double> _shownCompleteSince;  // In unscaled time.
};

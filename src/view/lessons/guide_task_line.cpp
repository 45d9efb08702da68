/*
 * Shows the lesson's current task in the HUD and reports started tasks to analytics. Events only
 * add tasks to a queue or mark them as finished, and Updated shows the front one and removes it. A
 * finished task thus stays visible for a moment before the next one takes its place.
 */
#include "view/lessons/guide_task_line.h"

#include "engine/time/frame_clock.h"
#include "online/platform/kit/log/analytics.h"
#include "sim/data/localization.h"
#include "view/lessons/guide_level.h"

namespace {

constexpr double UpdateInterval = 0.2, CompleteTime = 1;  // Seconds.

struct MainGuideStep {
    std::string step;  // "2.5": the lesson and its task.
    RECORD(MainGuideStep, step)
};
struct OptionalGuideStep {
    int level_id = 0, step_id = 0;
    RECORD(OptionalGuideStep, level_id, step_id)
};

}  // namespace

void GuideTaskLine::Started() {
    _stage.emplace(GetScope());
    _item = _stage->panels.GetObject().GetWithin<UIGuideTaskItem>();
    EventBus& events = _stage->events;
    events.Listen<ON_GUIDE_TASK_STARTED>(*this, [this](const GuideStepTaskBase& task) { OnTaskStarted(task); });
    events.Listen<ON_GUIDE_TASK_FINISHED>(*this, [this](const GuideStepTaskBase& task) { OnTaskFinished(task); });
}

void GuideTaskLine::OnTaskStarted(const GuideStepTaskBase& task) {
    // A task can start again when the lesson goes back, and must not be queued twice. The queue
    // holds pointers, so a task has to outlive its entry.
    if (std::ranges::count(_taskShowingQueue, &task, &TaskShowingInfo::task) > 0) return;
    Report(task.taskId);
    _taskShowingQueue.push_back({&task});
}

void GuideTaskLine::OnTaskFinished(const GuideStepTaskBase& task) {
    const auto shown = std::ranges::find(_taskShowingQueue, &task, &TaskShowingInfo::task);
    if (shown != _taskShowingQueue.end()) shown->Finished = true;
}

void GuideTaskLine::Report(int taskId) {
    constexpr int FirstOptional = 3;
    // Each id is reported once, even if its task is queued again later.
    if (!_reportedIdSet.insert(taskId).second) return;
    const int level = GetObject().Get<GuideLevelBase>()->GetGuideLevel();
    auto& analytics = GetScope().Need<Analytics>();
    // Level 2 with task 5 is sent as the step "2.5", level 3 with task 1 as the two numbers 3 and
    // 1.
    if (level >= FirstOptional)
        analytics.TrackJson("optional_guide", WriteJson(OptionalGuideStep{level, taskId}, PlainJson));
    else
        analytics.TrackJson("guide", WriteJson(MainGuideStep{fmt::format("{}.{}", level, taskId)}, PlainJson));
}

void GuideTaskLine::Updated() {
    const auto& clock = GetScope().Need<FrameClock>();
    // Real time, so the display keeps its pace when the match is slowed or sped up.
    const double now = clock.UnscaledTime();
    if (!_updates.IsDue(now, UpdateInterval)) return;

    // A completion first shown at 10.0 is removed by the first update at 11.0 or later. The same
    // update then goes on to the next task.
    if (_shownCompleteSince && now >= *_shownCompleteSince + CompleteTime) {
        _shownCompleteSince.reset();
        _taskShowingQueue.pop_front();
        _item->SetTaskNotComplete();
    }
    if (_taskShowingQueue.empty()) return _item->GetObject().SetActive(false);
    // Must be read after the removal above, which destroys the former front entry.
    const auto& [task, isFinished] = _taskShowingQueue.front();
    const std::string text = isFinished ? task->GetFinishedString(*_stage) : task->GetTaskString(*_stage);
    _item->GetObject().SetActive(!text.empty());
    _item->SetTaskText(GetScope().Need<Localization>().Translate("目标：") + text);
    // The time is set once for each completion. Setting it in every update would push the end away
    // for ever.
    if (!isFinished || _shownCompleteSince) return;
    _shownCompleteSince = now;
    _item->SetTaskComplete();
}

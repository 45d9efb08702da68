#include "view/hud/status/ui_guide_task_item.h"

#include <algorithm>

#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/building_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_tasks.h"
#include "view/sound/audio_manager.h"

void UIGuideTaskItem::Created() {
    ShowComplete(false);
    GetObject().SetActive(false);
}

void UIGuideTaskItem::SetTaskText(std::string_view task) {
    if (text->Text() == task) return;
    text->SetText(task);
    if (uiAnim) uiAnim->PlaySpecialAnimation1();
}

void UIGuideTaskItem::SetTaskComplete() {
    if (!_isComplete) ShowComplete(true);
}

void UIGuideTaskItem::SetTaskNotComplete() {
    if (!_isComplete) return;
    ShowComplete(false);
    GetScope().Need<AudioManager>().Play("hint_common_born");
    if (uiAnim) uiAnim->PlayShowAnimation();
}

void UIGuideTaskItem::ShowComplete(bool isComplete) {
    _isComplete = isComplete;
    checkMark->SetActive(isComplete);
    text->SetThemeColor(isComplete ? completeTextColor : normalTextColor);
}

void LevelTaskLine::Started() {
    GetScope().Need<EventBus>().Listen<ON_TASK_LINE_CHANGE>(*this, [this](const TaskLine& line) { Show(line); });
    Show(GetScope().Need<MatchView>().Read<LevelTasks>().GetTaskLine());
}

void LevelTaskLine::Show(const TaskLine& line) const {
    const auto& tables = GetScope().Need<MatchView>().Read<MatchTables>().Of(LocalPlayer);
    const TaskConfig* task = tables.Get<TaskConfig>().At(line.taskId);
    item->GetObject().SetActive(line.visible && task);
    if (!line.visible || !task) return;
    line.complete ? item->SetTaskComplete() : item->SetTaskNotComplete();

    const auto& texts = GetScope().Need<Localization>();
    const BuildingConfig* building =
        task->key.starts_with("building_") ? tables.Get<BuildingConfig>().At(task->lambda_arg_0) : nullptr;
    const int count = std::min(line.count, task->complete_count);  // The player may be far ahead of what is asked.
    item->SetTaskText(building ? texts.GetBuildBuildingTaskDescByTaskKey(texts.GetBuildingNameByKey(building->key),
                                                                         count, task->complete_count)
                               : texts.GetTaskDescByTaskKey(task->key, count, task->complete_count));
}

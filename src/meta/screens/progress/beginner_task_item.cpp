#include "meta/screens/progress/beginner_task_item.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/text/rich_text.h"
#include "online/player/match_player.h"
#include "online/player/progress/task_manager.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

void BeginnerTaskItem::Started() {
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayBornAnimation();
}

void BeginnerTaskItem::Init(int index) {
    _index = index;
    const UserBeginnerTask tasks = *PlayerScope(GetScope()).Need<TaskManager>().UserBeginnerTask();
    const int left = int(tasks.TaskList.size());
    _taskButton->GetObject().SetActive(index < left);
    _emptyButton->GetObject().SetActive(index >= left);
    if (index >= left) return ShowClaimed(tasks, index - left);

    const BeginnerTaskData& task = tasks.TaskList[size_t(index)];
    const BeginnerTaskConfig& row = *GetScope().Need<Configurator>().Get<BeginnerTaskConfig>().At(task.Id);
    const int progress = std::min(task.Progress, row.target_progress);
    _isFinished = progress == row.target_progress;
    _taskText->SetKey("task_name_" + row.key, {std::to_string(row.target_progress)});
    _progressBar->SetProgress(float(progress) / float(row.target_progress));
    _progressText->SetText(fmt::format("{}/{}", progress, row.target_progress));
    _coinText->SetText(fmt::format("{}+{}", Miscs::ToSpriteName("coin"), row.coin));
    _canCompleteTab->SetActive(_isFinished);
}

// Shows a claimed task of the day. The server's TaskList has only unclaimed tasks, so the others are claimed.
void BeginnerTaskItem::ShowClaimed(const UserBeginnerTask& tasks, int index) {
    auto claimed = GetBeginnerTasksOfDay(GetScope().Need<Configurator>(), tasks.DayIndex);
    std::erase_if(claimed, [&](const BeginnerTaskConfig* row) {
        return std::ranges::find(tasks.TaskList, row->id, &BeginnerTaskData::Id) != tasks.TaskList.end();
    });
    if (size_t(index) >= claimed.size()) return _doneText->SetKey("已完成");
    const BeginnerTaskConfig& row = *claimed[size_t(index)];
    _doneText->SetKey("task_name_" + row.key, {std::to_string(row.target_progress)});
}

void BeginnerTaskItem::OnClickTask() {
    if (!_isFinished) return HintView::ShowHint(GetScope(), "完成任务后即可领取该奖励");
    auto& tasks = PlayerScope(GetScope()).Need<TaskManager>();
    GetScope().Need<EUIViewManager>().PresentReward(tasks.TakeTaskReward(_index), EUIViewManager::CardsOnOnePile);
}

void BeginnerTaskItem::OnClickEmpty() { HintView::ShowHint(GetScope(), "已完成"); }

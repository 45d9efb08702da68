#include "meta/screens/progress/beginner_task_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/template/templates.h"
#include "online/backend/game_client_event.h"
#include "online/backend/server_utils.h"
#include "online/player/match_player.h"
#include "online/player/progress/task_manager.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr int TasksOnScreen = 3;

const BeginnerTaskDayConfig& RowOfTaskDay(const Scope& scope, int day) {
    return *scope.Need<Configurator>().Get<BeginnerTaskDayConfig>().At(day);
}

}  // namespace

void BeginnerTaskPanel::OnAwake() {
    Scope& player = PlayerScope(GetScope());
    auto* tasks = player.Find<TaskManager>();
    day->SetActive(false);
    if (!tasks) return notice->ShowEmpty("list_no_account");
    player.Need<GameClientEvent>().OnBeginnerTaskChanged.Listen(*this, [this] { Refresh(); });
    if (tasks->UserBeginnerTask()) return Refresh();
    notice->Await([tasks] { return tasks->InitBeginnerTask(Hints::Hidden); });
}

void BeginnerTaskPanel::Updated() {
    const auto* tasks = PlayerScope(GetScope()).Find<TaskManager>();
    if (tasks && _dayIndex >= 0 && tasks->CheckTaskDayOpen() != _isDayOpen) Refresh();
}

void BeginnerTaskPanel::Refresh() {
    const auto& tasks = PlayerScope(GetScope()).Need<TaskManager>();
    _dayIndex = tasks.UserBeginnerTask()->DayIndex;
    _isDayOpen = tasks.CheckTaskDayOpen();
    notice->Hide();
    day->SetActive(true);
    ShowTabList();
    ShowTaskList();
    ShowFinalReward();
}

void BeginnerTaskPanel::ShowTabList() const {
    const int days = int(GetScope().Need<Configurator>().Get<BeginnerTaskDayConfig>().Rows().size());
    for (int index = 0; index < days; ++index) {
        if (index == _tabHolder->ChildCount()) {
            const Ref<Object> made = GetScope().Need<Templates>().Instantiate("beginner_task_tab", *_tabHolder);
            made->Get<BeginnerTaskTab>()->ButtonClick->onClick.Listen(*this, [this, index] { OnClickTab(index); });
        }
        _tabHolder->Child(index)->Get<BeginnerTaskTab>()->Init(index, index == _dayIndex);
    }
}

void BeginnerTaskPanel::ShowTaskList() const {
    for (int index = 0; index < TasksOnScreen; ++index) {
        if (index == _taskHolder->ChildCount()) GetScope().Need<Templates>().Instantiate("tab_task_item", *_taskHolder);
        _taskHolder->Child(index)->Get<BeginnerTaskItem>()->Init(index);
    }
}

void BeginnerTaskPanel::ShowFinalReward() const {
    const auto task = PlayerScope(GetScope()).Need<TaskManager>().UserBeginnerTask();
    const BeginnerTaskDayConfig& row = RowOfTaskDay(GetScope(), _dayIndex);
    const int finished = std::min(task->FinishedCount, row.task_count);
    _finalRewardTitle->SetKey("完成第{0}日的任务", {std::to_string(_dayIndex + 1)});
    _finalRewardProgressBar->SetProgress(float(finished) / float(row.task_count));
    _finalRewardProgressText->SetText(fmt::format("{} / {}", finished, row.task_count));
    _finalRewardIcon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(row.reward_item));
    _finalRewardButtonText->SetKey(task->Received ? "已领取" : "reward_claim");
    const std::string obstacle = ObstacleToFinalReward();
    _finalRewardButton->SetInteractable(obstacle.empty(), obstacle);
    _finalRewardReciveTab->SetActive(task->Received);
    _finalRewardCanCompleteTab->SetActive(obstacle.empty());
    if (_finalRewardAnimation) _finalRewardAnimation->PlayBornAnimation();
}

void BeginnerTaskPanel::OnClickTab(int day) const {
    HintView::ShowHint(GetScope(), day < _dayIndex ? "该日任务已完成" : "完成全部本日任务后即可解锁下一日");
}

std::string BeginnerTaskPanel::ObstacleToFinalReward() const {
    const auto task = PlayerScope(GetScope()).Need<TaskManager>().UserBeginnerTask();
    if (task->Received) return "已领取";
    const bool isDone = task->FinishedCount >= RowOfTaskDay(GetScope(), _dayIndex).task_count;
    return isDone ? "" : "完成全部本日任务后即可领取该奖励";
}

void BeginnerTaskPanel::OnClickTakeFinalReward() {
    GetScope().Need<EUIViewManager>().PresentReward(PlayerScope(GetScope()).Need<TaskManager>().TakeDayReward());
}

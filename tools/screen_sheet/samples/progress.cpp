/*
 * Fills the screens about a player's progress: achievements, attendance, beginner tasks, battle
 * passes, unlocked functions and icon nodes. Many samples write their state into the manager that
 * owns it, found through the page's scope, and leave the page as it is if that manager is absent.
 * Others raise a tab's click or call Init directly. Template parameters carry the numbers, so each
 * variant is a plain function for the table.
 */
#include <set>
#include <tuple>

#include "engine/template/templates.h"
#include "meta/screens/progress/function_unlock_panel.h"
#include "meta/screens/progress/user_achievement_panel.h"
#include "online/backend/server_time_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/progress/task_manager.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

namespace {

void ShowNewLayer(Object& panel) {
    const auto& texts = panel.GetScope().Need<Localization>();
    panel.Get<FunctionUnlockPanel>()->Init("new_layer", {texts.GetDifficultyTitleByDifficulty(3), "10"});
}

// Raises the tab's own click event, so the page switches through its normal handler. `Tab` counts
// from zero and must be below the number of tabs.
template <int Tab>
void OpenTab(Object& page) {
    page.FindWithin("tabs")->Child(Tab)->Get<Button>()->onClick.Raise();
}

// Shows one icon node from each of seven sources, then a small choice of achievement rows.
void ShowNodes(Object& page) {
    Scope& scope = page.GetScope();
    const auto add = [&](const char* holder, const char* key) -> Object& {
        return *scope.Need<Templates>().Instantiate(key, *page.FindWithin(holder));
    };
    for (IconNode node : {MapIconNode(scope, "forest"), GameBuffIconNode(scope, 1), LeaderBuffIconNode(scope, 1),
                          SoldierIconNode(scope, "oak_warden"), HeroIconNode(scope, 1), EnemyIconNode(scope, "enemy_0"),
                          BuildingIconNode(scope, 0)})
        add("nodes", "common_icon_node").Get<CommonIconNode>()->Init(std::move(node));

    const auto* achievements = scope.Find<AchievementManager>();
    // Remembers which combinations already have a row: whether the player has a state, has
    // received the reward and can claim it. This keeps the sample short, however many achievements
    // the tables hold.
    std::set<std::tuple<bool, bool, bool>> seen;
    // The manager is part of the loop condition, so without one there are no rows.
    for (int type = 0; achievements && type < 6; ++type) {
        for (const AchievementData& data :
             GetAchievementList(scope.Need<Configurator>(), *achievements, AchievementType(type))) {
            const UserAchievement* state = data.Find(*achievements);
            // insert tells whether the combination is new, and only then a row is added.
            // `Received` is read only if there is a state. A second achievement that is begun but
            // can't be claimed yet, for example, is skipped.
            if (seen.insert({state, state && state->Received, IsClaimable(state, *data.Config)}).second)
                add("rows", "tab_achievement_item").Get<TabAchievementItem>()->Init(data);
        }
    }
}

void ShowTips(Object& view) { view.Get<AchievementTipsView>()->Init(SoldierIconNode(view.GetScope(), "heron_archer")); }
void ShowBuffTips(Object& view) { view.Get<AchievementTipsView>()->Init(GameBuffIconNode(view.GetScope(), 1)); }

// Doubles the tip four times, which gives sixteen copies on separate lines.
void ShowLongTips(Object& view) {
    IconNode node = HeroIconNode(view.GetScope(), 2);
    for (int time = 0; time < 4; ++time) node.tips += "\n" + node.tips;
    view.Get<AchievementTipsView>()->Init(node);
}

// The ":done" sample passes 0x7f twice, which has the seven lowest bits set; ":first" passes 0 and
// 1.
template <int Taken, int Days>
void ShowAttendance(Object& page) {
    if (auto* attendance = page.GetScope().Find<UserAttendanceManager>())
        attendance->SetUserAttendance({.RewardIndex = Taken, .LoginStatus = Days});
}

// Shows the tasks of a player who began `Hours` hours ago. On this day, `Left` of three tasks are still open.
template <int Hours, int Day, int Left>
void ShowTasks(Object& page) {
    auto* tasks = page.GetScope().Find<TaskManager>();
    if (!tasks) return;
    // Start times are counted back from the server's clock, so the task sample keeps its age
    // whenever it is shown.
    const int64_t now = page.GetScope().Need<ServerTimeManager>().GetCurrentTimeStamp();
    // `Left` must lie between 0 and 3. With <30, 1, 0> the player began 108'000 seconds ago, three
    // tasks are finished and the list stays empty.
    UserBeginnerTask task = {.StartTime = now - Hours * 3600, .DayIndex = Day, .FinishedCount = 3 - Left};
    // Finished tasks are left out of the list. With <0, 1, 3> the open ones are {3, 0}, {4, 100}
    // and {5, 200}.
    for (int place = 3 - Left; place < 3; ++place) task.TaskList.push_back({3 * Day + place, 100 * place});
    tasks->SetUserBeginnerTask(task);
}

// Gives the player two passes and opens the first. The first carries the numbers of the sample,
// the second only an empty claim status.
template <int Exp, int SuperLevel>
void ShowFirstPass(Object& page) {
    auto* passes = page.GetScope().Find<UserBattlePassManager>();
    if (!passes) return;
    // Set to a known value, so the sample doesn't depend on what was stored before.
    page.GetScope().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::BATTLE_PASS_UNLOCK, 0);
    // `SuperLevel` is used twice, as the second claim status and as the level of the super pass,
    // so 0 leaves both at zero.
    const UserBattlePassInfo first = {
        .PassId = -1, .Exp = Exp, .ClaimStatus = {7, SuperLevel}, .SuperPassLevel = SuperLevel};
    passes->SetBattlePassInfo({first, UserBattlePassInfo{.ClaimStatus = {0, 0}}});
    // Raised after the passes are set, so the tab opens with the new data in place.
    page.FindWithin("first_tab")->Get<Button>()->onClick.Raise();
}

}  // namespace

SampleList ProgressSamples() {
    return {
        {"achievement_panel:buildings", OpenTab<5>},
        {"achievement_panel:enemies", OpenTab<3>},
        {"achievement_tips_view", ShowTips},
        {"achievement_tips_view:buff", ShowBuffTips},
        {"achievement_tips_view:long", ShowLongTips},
        {"attendance_panel:done", ShowAttendance<0x7f, 0x7f>},
        {"attendance_panel:first", ShowAttendance<0, 1>},
        {"battle_pass_panel:begun", ShowFirstPass<46, 0>},
        {"battle_pass_panel:complete", ShowFirstPass<175, 1>},
        {"beginner_task_panel:complete", ShowTasks<30, 1, 0>},
        {"beginner_task_panel:later", ShowTasks<0, 1, 3>},
        {"function_unlock_panel", ShowNewLayer},
        {"sample_nodes", ShowNodes},
    };
}

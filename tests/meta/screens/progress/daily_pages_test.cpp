#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/ui/controls/recycling_list.h"
#include "meta/game_at_the_menu.h"
#include "meta/screens/progress/user_attendance_panel.h"
#include "meta/screens/rewards/reward_fly_view.h"
#include "online/backend/server_time_manager.h"
#include "online/lossy_road.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/mall/store.h"
#include "online/player/progress/task_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "server/test_server.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/lists/reward_track_cell.h"

namespace daily_pages_test {

using Key = UserRemoteDataUtils::Key;
using Loses = LossyRoad::Loses;

constexpr std::chrono::hours Day(24);

// The pages of gifts, tasks and passes.
struct DailyPages : testing::Test {
    // Begins on the last day of a season.
    DailyPages() {
        const int64_t now = server.clock.UtcNow().UnixMilliseconds() / 1000;
        const int64_t end = GetBattlePassSeason(game.app.Need<Configurator>(), now).end;
        server.clock.Set(DateTimeOffset::FromUnixSeconds(end - std::chrono::seconds(Day).count() / 2));
        game.SignIn(road.Url());
        ReturnToMenu();
        game.Await(game.Account().Need<PlayerAccount>().Refresh());  // Ends after the refresh that the menu has begun.
    }

    void ReturnToMenu() {
        game.app.Need<Scenes>().Load(MenuSceneName);
        game.Wait(1);
    }
    // Opens a page instead of the current one. Taps away rewards that are still opening.
    void Open(const std::string& entry) {
        EXPECT_TRUE(game.WaitFor([&] {
            if (const auto page = game.app.Need<EUIViewManager>().GetTopPanel()) page->Close();
            for (const Vector2 place : {Vector2{600, 40}, game.MiddleOf("daily/" + entry)}) {
                game.TapAt(place);
                game.Wait(0.5);
            }
            return game.IsThere("sheet/close");
        }));
        game.WaitFor([&] { return game.Hint().empty(); });  // A tap may have hit the hall, which answers with a hint.
    }
    void Close() {
        game.Tap("sheet/close");
        game.Wait(0.5);
    }
    // Changes the player's record at the server, such as "'$.firstPass.Exp', 46". The game fetches it.
    void Keep(const std::string& changes) {
        server.Sql("UPDATE players SET state = json_set(state, " + changes + ")");
        game.FetchAll();
    }
    void PressTwice(const std::string& path) {
        // While the game opens a box that a lost reply has brought, it refuses all other changes.
        ASSERT_TRUE(game.WaitFor([&] { return game.Account().Need<AccountCalls>().MayChange(); }));
        const Ref<Button> button = game.Named(path).Get<Button>();
        button->onClick.Raise();
        button->onClick.Raise();
        EXPECT_TRUE(game.WaitForAnswers());
        Settle();
        game.Wait(0.1);
    }
    void Settle() { game.Await(game.Account().Need<AccountCalls>().Settled()); }
    // The game knows the server's new time afterwards.
    void LetPass(std::chrono::seconds time) {
        auto& known = game.app.Need<ServerTimeManager>();
        game.Await(known.Init());  // A request that has begun already might still bring the old time.
        server.clock.Advance(time);
        game.Await(known.Init());
    }
    UserBattlePassManager& Passes() { return game.Account().Need<UserBattlePassManager>(); }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
};

struct Claim {
    std::string entry, state;
    const OperationInfo& operation;
    std::string button, claimed;
};

const Claim Claims[] = {
    {"attendance", "'$.attendance.RewardIndex', 0", UserAttendanceApi::TakeAttendance, "attendance_reward_item/button",
     "attendance_reward_item/claimed"},
    {"tasks", "'$.task.TaskList', json('[{\"Id\": 2, \"Progress\": 200}]'), '$.task.FinishedCount', 2",
     TaskApi::TakeTaskReward, "tab_task_item/taskButton", "finalRewardCanCompleteTab"},
    {"tasks", "'$.task.DayIndex', 0, '$.task.TaskList', json('[]'), '$.task.FinishedCount', 3", TaskApi::TakeDayReward,
     "finalRewardButton", "finalRewardReciveTab"},
    {"pass", "'$.firstPass.Exp', 8, '$.firstPass.ClaimStatus', json('[0, 0]')",
     UserBattlePassApi::ClaimBattlePassRewards, "battle_pass_item/free", "battle_pass_item/free/claimed"},
    {"pass", "'$.firstPass.SuperPassLevel', 0, '$.purchases', json('[]')", UserPaymentApi::FakePurchase, "first/buy",
     "first/bought"},
};

TEST_F(DailyPages, ClaimOnceAndShowWhatHasBecomeOfIt) {
    for (const Claim& claim : Claims) {
        for (const Loses lost : {Loses::Requests, Loses::Replies, Loses::Nothing}) {
            SCOPED_TRACE(fmt::format("{}, lost: {}", claim.operation.path, int(lost)));
            Keep(claim.state);
            Open(claim.entry);
            ASSERT_FALSE(game.IsThere(claim.claimed));
            const int requests = road.CountRequests(claim.operation);
            road.Refuse(claim.operation, ErrorKind::NOT_READY_FOR_CLAIM);
            PressTwice(claim.button);
            EXPECT_FALSE(game.IsThere(claim.claimed));
            road.Lose(claim.operation, lost);
            PressTwice(claim.button);
            EXPECT_EQ(road.CountRequests(claim.operation), requests + 2);
            EXPECT_EQ(game.IsThere(claim.claimed), lost != Loses::Requests);
        }
    }
}

TEST_F(DailyPages, WhatTheServerRefusesSaysWhy) {
    for (const auto& [error, hint] : {std::pair(ErrorKind::ALREADY_TOOK_ATTENDANCE, "You have taken this already"),
                                      {ErrorKind::NOT_READY_FOR_CLAIM, "This is not available just now"}}) {
        road.Refuse(UserAttendanceApi::TakeAttendance, error);
        Open("attendance");
        game.Tap("attendance_reward_item/button");
        EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == hint; })) << game.Hint();
        Settle();
        Close();
    }
}

TEST_F(DailyPages, TheDaysRewardWaitsForAllTasks) {
    Keep(R"('$.task.TaskList', json('[{"Id": 2, "Progress": 200}]'), '$.task.FinishedCount', 2)");
    Open("tasks");
    game.Tap("finalRewardButton");
    EXPECT_EQ(game.Hint(), "Complete all tasks of this day and take their rewards, then this is yours");
}

TEST_F(DailyPages, AGiftIsShownAlsoWhenItsPageHasClosed) {
    Open("attendance");
    game.Tap("attendance_reward_item/button");
    game.Named<UserAttendancePanel>("attendance_panel").Close();
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("reward_fly_view"); }));
    Open("attendance");
    game.TapAt(RectTransform::Of(*game.Named("ItemHolder").Child(1)).WorldRect().Center());
    game.Wait(0.2);
    EXPECT_EQ(game.Hint(), "Come back on another day for this one");
    EXPECT_EQ(road.CountRequests(UserAttendanceApi::TakeAttendance), 1);
}

TEST_F(DailyPages, TheCoinsOfATaskLieOnOnePile) {
    Keep(R"('$.task.TaskList', json('[{"Id": 2, "Progress": 200}]'))");
    Open("tasks");
    game.Tap("tab_task_item/taskButton");
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("reward_fly_view"); }));
    const auto& coins = game.Named("reward_fly_view").Get<RewardFlyView>()->CardFlyHolder->Children();
    EXPECT_GT(coins.size(), 1u);
    for (const Ref<Object>& coin : coins) EXPECT_EQ(RectTransform::Of(*coin).AnchoredPosition().x, 0);
}

// The page of gifts opens by itself only after the guide has shown it.
TEST_F(DailyPages, TheGiftsShowThemselvesOnceADay) {
    constexpr int TakeAttendance = 17;
    const auto isOpen = [this] { return game.IsThere("attendance_panel"); };
    auto& remote = game.Account().Need<UserRemoteDataUtils>();
    remote.SetDicInt(Key::MENU_GUIDE_DIC, TakeAttendance, 1);
    remote.SetInt(Key::LAST_OPENED_ATTENDANCE_DAY_OF_WEEK, -1);
    ReturnToMenu();
    EXPECT_TRUE(game.WaitFor(isOpen));
    Close();
    ReturnToMenu();
    game.Await(game.Account().Need<PlayerAccount>().Refresh());
    game.Wait(0.5);
    EXPECT_FALSE(isOpen());
    LetPass(Day);
    EXPECT_TRUE(game.WaitFor(isOpen));
}

TEST_F(DailyPages, MidnightPassesUnderThem) {
    Open("attendance");
    Object& second = *game.Named("ItemHolder").Child(1);
    EXPECT_FALSE(second.FindWithin("claimable")->IsActive());
    LetPass(Day);
    EXPECT_TRUE(game.WaitFor([&] { return second.FindWithin("claimable")->IsActive(); }));

    const int64_t now = server.clock.UtcNow().UnixMilliseconds() / 1000;
    Keep(fmt::format("'$.task', json('{}')",
                     WriteJson(UserBeginnerTask{.StartTime = now, .DayIndex = 1, .TaskList = {{3}, {4}, {5}}})));
    Open("tasks");
    EXPECT_TRUE(game.IsThere("finalRewardReciveTab")) << "until the second day, the first stands there as done";
    EXPECT_FALSE(game.IsThere("tab_task_item/taskButton"));
    EXPECT_EQ(game.Named<Label>("tab_task_item/emptyButton/doneText").Text(), "Build 15 buildings");
    game.TapAt(RectTransform::Of(*game.Named("tabHolder").Child(1)).WorldRect().Center());
    game.Wait(0.2);
    EXPECT_EQ(game.Hint(), "It opens in its time, once this day's tasks are done and all rewards taken");
    LetPass(Day);
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("tab_task_item/taskButton"); }));
    EXPECT_FALSE(game.IsThere("finalRewardReciveTab"));
}

TEST_F(DailyPages, ANewDayBringsItsFreeOfferWhileTheMarketIsClosed) {
    auto& store = game.Account().Need<Store>();
    const auto offers = store.GetDailyStoreList();
    const auto gift = std::ranges::find(offers, 0, &UserDailyStoreItem::Price);
    ASSERT_NE(gift, offers.end());
    game.Await(store.Buy(*gift));
    EXPECT_FALSE(store.HasFreeDailyStoreItem());
    LetPass(Day);
    EXPECT_TRUE(game.WaitFor([&] { return store.HasFreeDailyStoreItem(); }));
}

TEST_F(DailyPages, CountdownsGoOnWhenTheClockIsSetBack) {
    const auto& assets = game.Account().Need<GamePaymentManager>();
    const auto& parameters = game.app.Need<Configurator>().GetParameters();
    Keep(fmt::format("'$.assets.TicketCount', 0, '$.assets.TicketTimestamp', {}", server.clock.UtcNow().UnixSeconds()));
    LetPass(-Day / 3);
    Settle();
    LetPass(std::chrono::seconds(parameters.TICKET_UPDATE_INTERVAL));
    EXPECT_EQ(assets.TicketCount().count, 1);
}

TEST_F(DailyPages, TheFirstTasksStayWhenTheClockIsSetBack) {
    Open("tasks");
    LetPass(-Day);
    game.Wait(60);
    EXPECT_TRUE(game.IsThere("tab_task_item/taskButton"));
}

TEST_F(DailyPages, TasksAndDaysThatHaveLeftTheTablesAreDone) {
    Keep("'$.task.TaskList[0].Id', 999");
    Open("tasks");
    const auto isDone = [&](int place) {
        return game.Named("taskHolder").Child(place)->FindWithin("emptyButton")->IsActive();
    };
    EXPECT_TRUE(isDone(2));
    EXPECT_FALSE(isDone(1));
    Keep("'$.task.DayIndex', 99");
    game.Wait(0.5);
    EXPECT_TRUE(isDone(0));
}

// A newer server may have tasks that this game does not know.
TEST_F(DailyPages, TasksThatTheGameDoesNotKnowAreLeftOut) {
    Open("tasks");
    auto& tasks = game.Account().Need<TaskManager>();
    tasks.SetUserBeginnerTask({.DayIndex = -1, .TaskList = {{.Id = 999}, {.Id = 1, .Progress = 1000}}});
    game.Wait(0.5);
    EXPECT_TRUE(game.Named("taskHolder").Child(0)->FindWithin("canCompleteTab")->IsActive());
    EXPECT_FALSE(game.Named("taskHolder").Child(1)->FindWithin("taskButton")->IsActive());
    game.Tap("tab_task_item/taskButton");
    EXPECT_TRUE(game.WaitFor([&] { return road.CountRequests(TaskApi::TakeTaskReward) == 1; }));
}

TEST_F(DailyPages, TheSeasonsPassOpensAfterTheFirstAndEndsUnderThePage) {
    Open("pass");
    game.Tap("season_tab");
    game.Wait(0.2);
    EXPECT_EQ(game.Hint(), "Complete the First steps pass before this one");
    EXPECT_FALSE(game.IsThere("unlockBattlePassButton"));
    Keep("'$.firstPass.Exp', 175, '$.seasonPass.Exp', 50");
    game.Tap("season_tab");
    EXPECT_TRUE(game.IsThere("battle_pass_panel/sheet/content/first"));
    game.Tap("unlockBattlePassButton");
    game.Wait(0.2);
    EXPECT_TRUE(game.IsThere("battle_pass_panel/sheet/content/season"));
    Open("pass");
    EXPECT_TRUE(game.IsThere("battle_pass_panel/sheet/content/season"));
    const auto& levels = game.Named<RecyclingList>("season/levels");
    EXPECT_TRUE(levels.RowAt(1)->FindWithin("free/claimable")->IsActive());

    const int passId = Passes().BattlePassInfo()->BattlePass->PassId;
    server.clock.Advance(Day);  // The game has not noticed the new day yet.
    levels.RowAt(1)->Get<RewardTrackCell>()->onClaim.Raise(0);
    EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == "A new season has begun"; }));
    EXPECT_NE(Passes().BattlePassInfo()->BattlePass->PassId, passId);
    EXPECT_FALSE(levels.RowAt(1)->FindWithin("free/claimable")->IsActive());
    game.time.Advance(60);  // The game asks the server for its time every minute.
    EXPECT_TRUE(game.WaitFor([&] { return game.Account().Need<MailManager>().MailList().size() == 2; }))
        << "what the last season has left";
}

TEST_F(DailyPages, CloseWhenThePlayerSignsOut) {
    for (const char* entry : {"attendance", "tasks", "pass"}) {
        Open(entry);
        game.app.Need<AccountSdk>().Logout();
        game.Wait(2);
        EXPECT_FALSE(game.app.Need<EUIViewManager>().GetTopPanel()) << entry;
        game.Await(game.app.Need<AccountSdk>().Login());
        game.Await(game.Account().Get<PlayerAccount>().Fetch());
        game.Await(game.Account().Need<PlayerAccount>().Refresh());
        ReturnToMenu();
    }
}

TEST(LateDailyPages, TheTasksCanBeAskedForAgain) {
    TestServer server;
    LossyRoad road(server.Port());
    road.Lose(TaskApi::GetBeginnerTask, Loses::Requests);
    GameAtTheMenu game;
    game.SignIn(road.Url());
    game.app.Need<Scenes>().Load(MenuSceneName);
    game.Wait(1);
    game.Tap("daily/tasks");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("beginner_task_panel/sheet/content/notice/retry"); }));
    road.Lose(TaskApi::GetBeginnerTask, Loses::Nothing);
    game.Wait(0.5);  // The page ignores touches while it opens.
    game.Tap("beginner_task_panel/sheet/content/notice/retry");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("finalRewardButton"); }));
    game.Wait(0.2);
    game.Tap("finalRewardButton");
    game.Wait(0.2);
    EXPECT_EQ(game.Hint(), "Complete all tasks of this day and take their rewards, then this is yours");
}

// In the third step, a new pass begins: the experience drops from 3 to 1, and no icons fly.
TEST_F(DailyPages, ExperienceOfThePassFliesToItsButtonOnce) {
    // A late reply would replace the experience that the test sets.
    road.Lose(UserBattlePassApi::FetchBattlePassInfo, Loses::Requests);
    game.Await(game.Account().Need<AccountCalls>().Idle());
    auto& remote = game.Account().Need<UserRemoteDataUtils>();
    const auto icons = [&] { return game.app.Need<Scenes>().Root().GetAllWithin<FlyingIconScreenPosOnly>().size(); };
    for (const auto& [exp, flying] : {std::pair(3, 2u), {3, 0u}, {1, 0u}, {2, 1u}}) {
        Passes().SetBattlePassInfo({UserBattlePassInfo{.Exp = exp}, {}});
        game.Wait(0.3);
        EXPECT_EQ(icons(), flying) << exp;
        EXPECT_EQ(remote.GetInt(Key::LAST_BATTLE_PASS_EXP), exp);
        game.Wait(4);
    }
}

}  // namespace daily_pages_test

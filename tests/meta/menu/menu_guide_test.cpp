#include <gtest/gtest.h>

#include "engine/random/seeded_random.h"
#include "meta/game_at_the_menu.h"
#include "meta/menu/menu_guide_course.h"
#include "meta/menu/menu_visit.h"
#include "meta/screens/progress/user_level_panel.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "server/test_server.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_spotlight.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/reward_fly_view_base.h"

namespace menu_guide_test {

using enum MenuGuideKey;
using Key = UserRemoteDataUtils::Key;

struct NewInTheMenu : testing::Test, GameAtTheMenu {
    NewInTheMenu() {
        knowsMenu = false;
        SignIn(server.Url());
    }

    UserRemoteDataUtils& Values() { return Account().Need<UserRemoteDataUtils>(); }
    bool IsInTheMenu() { return SceneName() == MenuSceneName; }
    EUIViewManager& Views() { return app.Need<EUIViewManager>(); }
    void LookAround() {
        ASSERT_TRUE(WaitFor([this] { return app.Need<Scenes>().Find<MenuVisit>()->IsAccountFresh(); }));
    }

    // Waits for the server's answers in real time, because the game's time passes too fast here.
    void LetTheServerAnswer() {
        auto& calls = Account().Need<AccountCalls>();
        Await(calls.Settled());
        while (!calls.Idle().Done()) Await(calls.Idle());
        WaitForAnswers();
    }

    // Taps the element at which the finger points, or closes the front screen. False if there is neither.
    bool GoOn() {
        for (int moment = 0; moment < 30; ++moment) {
            LetTheServerAnswer();
            if (const Ref<GuideFinger> finger = app.Need<Scenes>().Find<GuideFinger>()) {
                const Vector3 tip = finger->GetObject().Position();
                return Act([&] { TapAt({tip.x, tip.y}); });
            }
            if (const Ref<EUIBaseView> front = Views().GetFrontScreen()) return Act([&] { Leave(*front); });
            Wait(0.1);
        }
        return false;
    }
    template <typename Action>
    bool Act(Action action) {
        action();
        Wait(0.5);
        server.clock.Advance(std::chrono::seconds(1));
        return true;
    }
    void Leave(EUIBaseView& screen) {
        const Vector2 middle = {float(this->screen.Width()) / 2, float(this->screen.Height()) / 2};
        dynamic_cast<RewardFlyViewBase*>(&screen) ? TapAt(middle) : screen.Close();
    }

    // Continues until the guide has nothing more to show, or has led into a match.
    void FollowTheGuide() {
        LookAround();
        int steps = 0;
        while (IsInTheMenu() && GoOn()) ASSERT_LT(++steps, 80) << Values().GetString(Key::MENU_GUIDE_DIC);
    }

    void WinATown() {
        if (IsInTheMenu()) {
            BeginTown();
        } else {
            PassLoadingScene();
            WaitFor([this] { return !IsInIntro(); });
        }
        EndMatch(true);
        for (const char* next : {"go_on", "done"}) TapWhenShown(next);
        ASSERT_TRUE(WaitFor([this] { return IsInTheMenu(); }));
        Wait(1);
    }

    void ReturnAfterTwoWinsWithout(std::initializer_list<MenuGuideKey> steps) {
        KnowMenu();
        for (const Key count : {Key::GAME_WIN_COUNT, Key::GAME_FINISH_COUNT}) Values().SetInt(count, 2);
        for (const MenuGuideKey step : steps) Values().SetDicInt(Key::MENU_GUIDE_DIC, int(step), 0);
        app.Need<Scenes>().Load(MenuSceneName);
        Frame();
        LookAround();
    }
    bool IsPointedAt() { return bool(app.Need<Scenes>().Find<GuideFinger>()); }

    TestServer server;
};

TEST_F(NewInTheMenu, IsLedThroughAllPages) {
    FollowTheGuide();
    EXPECT_FALSE(IsInTheMenu()) << "the first match";
    for (int wins = 1; wins <= 5; ++wins) {
        WinATown();
        FollowTheGuide();
    }
    const std::string shown = Values().GetString(Key::MENU_GUIDE_DIC);
    for (int step : {11, 30, 32, 34, 39, 44, 48, 53, 55})
        EXPECT_EQ(Values().GetDicInt(Key::MENU_GUIDE_DIC, step), 1) << step << " of " << shown;
}

// The guide points at the button that accepts a free offer. It must not point there if another question is shown.
TEST_F(NewInTheMenu, IsLedToNoAnswerOfAnotherQuestion) {
    ReturnAfterTwoWinsWithout({ConfirmClaimMallReward});
    EXPECT_TRUE(WaitFor([this] { return IsPointedAt(); }));
    Views().ShowConfirmView({.content = "Give up the town?"});
    Wait(0.5);
    EXPECT_FALSE(IsPointedAt());
}

TEST_F(NewInTheMenu, IsToldToRaiseACardButNotToPayForALeader) {
    server.Sql(
        "UPDATE players SET state = json_set(state, '$.assets.CoinCount', 9000, '$.assets.UserCards[0].CardExp', "
        "1000)");
    ReturnAfterTwoWinsWithout({ConfirmUpgradeCard1});
    Tap("signs/cards");
    Wait(1);
    const auto isPointedAtAnswerOf = [this](int card) {
        const Ref<NewConfirmView> question = Views().ShowConfirmView({.content = "Pay?"}, card);
        Wait(0.5);
        const bool isPointedAt = IsPointedAt();
        question->Close();
        Wait(0.5);
        return isPointedAt;
    };
    EXPECT_TRUE(isPointedAtAnswerOf(Account().Need<GamePaymentManager>().CardList().front().ItemId));
    EXPECT_FALSE(isPointedAtAnswerOf(0));

    ASSERT_TRUE(GoOn());
    const Ref<GuideFinger> finger = app.Need<Scenes>().Find<GuideFinger>();
    ASSERT_TRUE(finger && finger->followTarget->name == "ButtonUpgrade");
    const Rect hand = RectTransform::Of(*finger->hand->Child("picture")).WorldRect();
    EXPECT_FALSE(hand.Contains(MiddleOf("ButtonOneKeyUpgrade"))) << "it lies on the words of the next button";
}

TEST_F(NewInTheMenu, MayLeaveTheQuestionAfterADefeat) {
    KnowMenu();
    Values().SetInt(Key::GAME_FINISH_COUNT, 1);
    Values().SetDicInt(Key::MENU_GUIDE_DIC, int(FailedGameWords), 0);
    app.Need<Scenes>().Load(MenuSceneName);
    const auto question = [this] { return app.Need<Scenes>().Find<NewConfirmView>(); };
    ASSERT_TRUE(WaitFor([&] { return bool(question()); }));
    Wait(0.5);
    TapAt(question()->close->GetObject().Get<RectTransform>()->WorldRect().Center());
    Wait(1);
    EXPECT_FALSE(question());
    EXPECT_FALSE(Views().GetFrontScreen());
}

TEST_F(NewInTheMenu, MayPlayInsteadOfFollowing) {
    ReturnAfterTwoWinsWithout({ClickMall, ConfirmClaimMallReward});
    const auto isDark = [this] { return bool(app.Need<Scenes>().Find<GuideSpotlight>()); };
    ASSERT_TRUE(WaitFor(isDark));
    Wait(0.5);
    Tap("main/start");
    Wait(0.5);
    EXPECT_TRUE(IsThere("game_mode_selection_panel"));
    Tap("sheet/close");
    Wait(0.5);
    EXPECT_TRUE(IsPointedAt());
    EXPECT_FALSE(isDark());
}

TEST_F(NewInTheMenu, IsSentAwayOnlyOnceAllIsTaken) {
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.Level', 2)");
    ReturnAfterTwoWinsWithout({ClaimUserLevelReward4, BackFromUserLevelPage2});
    Tap("profile/levels");
    Wait(1);
    ASSERT_TRUE(IsThere("user_level_panel"));
    EXPECT_TRUE(IsPointedAt());
    Values().SetDicInt(Key::MENU_GUIDE_DIC, int(ClaimUserLevelReward4), 1);
    Wait(1);
    EXPECT_FALSE(IsPointedAt()) << "a level is left";
    Account().Need<AccountLevel>().SetLevelInfo({.Level = 2, .RewardStatus = 0b110});
    Wait(1);
    EXPECT_TRUE(IsPointedAt());
}

// A scrolled list reuses its columns. The guide must not point at the wrong level.
TEST_F(NewInTheMenu, IsPointedOnlyAtWhatWaits) {
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.Level', 2)");
    ReturnAfterTwoWinsWithout({ClaimUserLevelReward4, BackFromUserLevelPage2});
    Tap("profile/levels");
    Wait(1);
    Tap("own/level");  // A tap elsewhere, which ends the spotlight.
    Wait(1);
    EXPECT_TRUE(IsPointedAt());
    RecyclingList& levels = *app.Need<Scenes>().Find<UserLevelPanel>()->levels;
    levels.ScrollToRow(8);
    Wait(1);
    EXPECT_FALSE(IsPointedAt());
    levels.ScrollToRow(0);
    Wait(1);
    EXPECT_TRUE(IsPointedAt());
}

// The player taps and drags anywhere, at every stage of the guide.
TEST_F(NewInTheMenu, IsNeverLockedIn) {
    SeededRandom random{3 + GTEST_FLAG_GET(random_seed)};
    for (int wins = 0; wins <= 5; ++wins) {
        SCOPED_TRACE(fmt::format("{} wins", wins));
        for (const Key key : {Key::MENU_GUIDE_DIC, Key::FUNCTION_UNLOCK}) Values().SetString(key, "");
        for (int touch = 0; touch < 60; ++touch) {
            if (!IsInTheMenu() || IsThere("system_settings_panel")) {
                app.Need<Scenes>().Load(MenuSceneName);
                Wait(0.5);
                LookAround();
            }
            const Vector2 place = {float(random.Next(0, screen.Width())), float(random.Next(0, screen.Height()))};
            const int choice = random.Next(0, 5);
            if (choice == 0)
                GoOn();
            else if (choice == 1)
                Act([&] { Drag(place, {0, float(random.Next(-300, 300))}, 6); });
            else
                Act([&] { TapAt(place); });
        }
        if (!IsInTheMenu()) app.Need<Scenes>().Load(MenuSceneName), Wait(0.5);
        FollowTheGuide();
        if (wins < 5) WinATown();
    }
}

}  // namespace menu_guide_test

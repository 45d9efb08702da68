#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/framework/screens/unasked_screens.h"

namespace eui_view_manager_test {

using testing::ElementsAre;

struct RewardView : RewardFlyViewBase {
    void Init(RewardFlyViewShowParam reward) override { item = reward.ItemData; }
    ItemData item;
};

struct EUIViewManagerTest : MenuScreensFixture {
    Ref<EUIBaseView> OpenView(const std::string& key, const std::string& flags = "") {
        Describe(key, R"({"base": "kit_screen", "EUIBaseView": {)" + flags + "}}");
        return menuViews.ShowUIView<EUIBaseView>(key);
    }
    Ref<EUIBasePanel> OpenPanel(const std::string& key) {
        Describe(key, R"({"base": "kit_screen", "EUIBasePanel": {}})");
        return menuViews.ShowUIPanel<EUIBasePanel>(key);
    }
    bool IsLoading() {
        Frame();
        return Exists("UILoading");
    }
};

TEST_F(EUIViewManagerTest, OnePanelAndOneViewOfAClass) {
    const auto first = OpenPanel("a");
    const auto older = OpenView("older"), view = OpenView("view");
    EXPECT_EQ(OpenPanel("a"), first);
    const auto second = OpenPanel("b");
    EXPECT_TRUE(first->IsClosed() && older->IsClosed());
    EXPECT_EQ(menuViews.GetTopPanel(), second);
    EXPECT_EQ(menuViews.GetVisibleUI<EUIBaseView>(), view);

    menuViews.HideAllUI();
    EXPECT_TRUE(second->IsClosed() && view->IsClosed());
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
}

TEST_F(EUIViewManagerTest, ASecondCloseNeitherRepeatsNorDropsTheSuccessor) {
    int closings = 0;
    const Ref<EUIBaseView> old[] = {OpenPanel("a"), OpenView("view")};
    for (const auto& screen : old) screen->OnCloseAction.Listen(app, [&] { ++closings; });
    const auto panel = OpenPanel("b");
    const auto view = OpenView("next");
    for (const auto& screen : old) screen->Close();
    Wait(0.3);
    EXPECT_FALSE(old[0] || old[1]);
    EXPECT_EQ(closings, 2);
    EXPECT_EQ(menuViews.GetTopPanel(), panel);
    EXPECT_EQ(menuViews.GetVisibleUI<EUIBaseView>(), view);
}

TEST_F(EUIViewManagerTest, BlockersCloseAndPassAsTheyAsk) {
    int clicks = 0;
    Describe("below", R"({"base": "kit_button", "rect": ["left", 20, 0, 180, 52]})");
    app.Need<Templates>().Instantiate("below", menuViews.PanelHolder())->Get<Button>()->onClick.Listen(app, [&] {
        ++clicks;
    });
    const struct {
        const char* flags;
        bool closes, passes;
    } cases[] = {
        {"", true, false},
        {R"("ClickOtherClose": false)", false, false},
        {R"("BlockerVisible": false)", true, true},
        {R"("BlockerVisible": false, "ClickOtherClose": false)", false, true},
        {R"("ShowBlackCover": false, "ClickOtherClose": false)", false, true},
    };
    for (const auto& one : cases) {
        clicks = 0;
        const auto view = OpenView("view_" + std::to_string(&one - cases), one.flags);
        Wait(0.3);
        Tap("below");
        EXPECT_EQ(view->IsClosed(), one.closes) << one.flags;
        EXPECT_EQ(clicks, int(one.passes)) << one.flags;
    }
}

TEST_F(EUIViewManagerTest, AClosingScreenTakesNoInput) {
    Describe("slow", R"({"base": "kit_dialog", "EUIBaseView": {}, "SimplePanelAnimation": {"destroyDelayTime": 5,
        "deathBasicModule": {"duration": 0}}, "confirm/Button": {"onClick": "Close"}})");
    const auto view = menuViews.ShowUIView<EUIBaseView>("slow");
    int clicks = 0;
    Named<Button>("confirm").onClick.Listen(app, [&] { ++clicks; });
    Wait(0.3);
    Tap("confirm");
    Wait(0.5);
    Tap("confirm");
    EXPECT_TRUE(view->IsClosed());
    EXPECT_EQ(clicks, 1);
}

TEST_F(EUIViewManagerTest, AnAnswerMayAskTheNextQuestion) {
    std::vector<std::string> answers;
    const auto askAgain = [&] {
        answers.push_back(menuViews.HasOpenViewOrPanel() ? "still open" : "yes");
        menuViews.ShowConfirmView({.content = "Sure?", .cancelCall = [&] { answers.push_back("no"); }});
    };
    menuViews.ShowConfirmView({.content = "Leave?", .hideCancel = true, .confirmCall = askAgain, .confirmText = "Go"});
    Wait(0.3);
    EXPECT_TRUE(Exists("new_confirm_view_external"));
    EXPECT_FALSE(Named("cancel").IsActive());
    EXPECT_EQ(Named<Label>("confirm/label").Text(), "Go");
    Tap("confirm");
    Wait(0.3);
    Tap("cancel");
    EXPECT_THAT(answers, ElementsAre("yes", "no"));
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
}

TEST_F(EUIViewManagerTest, ADoubleTapAnswersOneQuestion) {
    bool isSure = false;
    const auto askAgain = [&] {
        menuViews.ShowConfirmView({.content = "Sure?", .confirmCall = [&] { isSure = true; }});
    };
    menuViews.ShowConfirmView({.content = "Delete?", .confirmCall = askAgain});
    Wait(0.3);
    const Vector2 confirm = MiddleOf("confirm");
    TapAt(confirm);
    Wait(0.1);
    TapAt(confirm);
    EXPECT_FALSE(isSure);
    Wait(0.3);
    TapAt(confirm);
    EXPECT_TRUE(isSure);
}

TEST_F(EUIViewManagerTest, ASlowDoubleTapReachesNothingBelow) {
    int taps = 0;
    Button& below = *Show(R"({"base": "kit_button", "rect": [1240, 680]})").Get<Button>();
    below.onClick.Listen(app, [&] { ++taps; });
    menuViews.ShowConfirmView({.content = "Sure?"});
    Wait(0.3);
    const Vector2 confirm = MiddleOf("confirm");
    TapAt(confirm);
    Wait(0.27);
    TapAt(confirm + Vector2{8, -8});
    EXPECT_EQ(taps, 0);
    TapAt(Beside);
    EXPECT_EQ(taps, 1) << "a tap elsewhere is another one";
    Wait(0.1);
    TapAt(confirm);
    EXPECT_EQ(taps, 2);
}

TEST_F(EUIViewManagerTest, ADoubleTapLeavesOpenWhatItOpened) {
    Ref<EUIBaseView> view;
    Describe("opener", R"({"base": "kit_button", "rect": ["left", 20, 0, 180, 52]})");
    Button& opener = *app.Need<Templates>().Instantiate("opener", menuViews.PanelHolder())->Get<Button>();
    opener.onClick.Listen(app, [&] { view = OpenView("view"); });
    Frame();
    Tap("opener");
    const Ref<EUIBaseView> first = view;
    Wait(0.1);
    Tap("opener");
    EXPECT_FALSE(first->IsClosed());
}

TEST_F(EUIViewManagerTest, ALongQuestionKeepsItsButtonsOnTheScreen) {
    menuViews.ShowConfirmView({std::string(5000, 'm')});
    Wait(0.3);
    EXPECT_GT(RectOf("confirm").Min().y, 0);
    EXPECT_LT(RectOf("ribbon").Max().y, 720);
}

TEST_F(EUIViewManagerTest, WhatOpensWhileItsSceneEndsIsForgotten) {
    menuViews.ShowTipsViewBig("News", [&] { menuViews.ShowConfirmView({"More?"}); });
    OpenPanel("a")->OnCloseAction.Listen(app, [&] { OpenPanel("b"); });
    LoadEmptyScene();
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
}

TEST_F(EUIViewManagerTest, ABigTipCallsBackWhenItIsGone) {
    int calls = 0;
    menuViews.ShowTipsViewBig("News", [&] { ++calls; });
    Wait(0.3);
    EXPECT_EQ(Named<Label>("band/text").ParsedText(), "News");
    Tap("band");
    Wait(0.5);
    EXPECT_EQ(calls, 1);
}

TEST_F(EUIViewManagerTest, BoxesAreLockedUntilTheScreenIsDestroyed) {
    int locks = 0;
    Scene().Need<EventBus>().Listen<LOCK_OPEN_TREASURE_BOX>(app, [&] { ++locks; });
    Scene().Need<EventBus>().Listen<RELEASE_OPEN_TREASURE_BOX_LOCK>(app, [&] { --locks; });
    OpenView("locking", R"("LockOpenTreasureBox": true)")->Close();
    EXPECT_EQ(locks, 1);
    Wait(0.3);
    EXPECT_EQ(locks, 0);
}

TEST_F(EUIViewManagerTest, ASceneWithoutACanvasUsesTheKeptOne) {
    LoadEmptyScene();
    bool confirmed = false;
    menuViews.ShowConfirmView({.content = "Update?", .confirmCall = [&] { confirmed = true; }});
    LoadEmptyScene();
    Wait(0.3);
    Tap("confirm");
    EXPECT_TRUE(confirmed);
}

TEST_F(EUIViewManagerTest, RewardsComeInTheirOrder) {
    constexpr int Box = 15, Unknown = 9999;
    app.Need<ComponentTypes>().Register<RewardView>("RewardView");
    Describe("reward_fly_view", R"({"RewardView": {}})");
    menuViews.ShowGeneralReward(std::vector{1, Box, 0, Unknown, 4, 5}, std::vector{10, 20, 30, 40, 50, 60});

    std::vector<int> counts;
    for (int reward = 0; reward < 3; ++reward) {
        menuViews.CheckShowRewardFlyView();  // This has no effect while a reward is shown.
        counts.push_back(menuViews.GetVisibleUI<RewardView>()->item.ItemCount);
        if (reward < 2) menuViews.HideUI<RewardView>();
    }
    EXPECT_THAT(counts, ElementsAre(10, 30, 50));
    LoadEmptyScene();
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
    for (const int unseen : {50, 60}) {
        menuViews.CheckShowRewardFlyView();
        EXPECT_EQ(menuViews.GetVisibleUI<RewardView>()->item.ItemCount, unseen);
        menuViews.HideUI<RewardView>();
    }
    EXPECT_FALSE(menuViews.GetVisibleUI<RewardView>());
}

TEST_F(EUIViewManagerTest, AClaimedRewardIsShownOnceThoughItsScreenHasClosedAndTheMenuWithIt) {
    app.Need<ComponentTypes>().Register<RewardView>("RewardView");
    Describe("reward_fly_view", R"({"RewardView": {}})");
    Event<std::optional<GeneralReward>> paid;
    const auto panel = OpenPanel("a");
    const Task<bool> claim = menuViews.PresentReward(paid.Next());
    EXPECT_TRUE(IsLoading());
    panel->Close();
    menuViews.HoldRewards(true);
    paid.Raise(GeneralReward{{1}, {10}});
    Frame();
    EXPECT_TRUE(claim.Done() && claim.Answer());
    EXPECT_FALSE(menuViews.GetVisibleUI<RewardView>());

    menuViews.HoldRewards(false);
    EXPECT_EQ(menuViews.GetVisibleUI<RewardView>()->item.ItemCount, 10);
    menuViews.HideUI<RewardView>();
    menuViews.CheckShowRewardFlyView();
    EXPECT_FALSE(menuViews.GetVisibleUI<RewardView>());
}

TEST_F(EUIViewManagerTest, WhatOpensByItselfWaitsForTheBarePage) {
    std::vector<std::string> opened;
    auto& unasked = app.Get<UnaskedScreens>();
    for (const char* key : {"gifts", "question"}) {
        unasked.Add([this, key, &opened] {
            opened.emplace_back(key);
            return Ref<EUIBaseView>(OpenPanel(key));
        });
        unasked.Add([] { return Ref<EUIBaseView>(); });  // There is nothing to show any more.
    }
    const auto asked = OpenPanel("asked");
    unasked.ShowNext();
    EXPECT_THAT(opened, ElementsAre());
    asked->Close();
    unasked.ShowNext();
    unasked.ShowNext();
    EXPECT_THAT(opened, ElementsAre("gifts"));
    menuViews.GetTopPanel()->Close();
    unasked.ShowNext();
    EXPECT_THAT(opened, ElementsAre("gifts", "question"));

    unasked.Add([&] { return opened.emplace_back("of the last player"), Ref<EUIBaseView>(); });
    menuViews.Clear();
    unasked.ShowNext();
    EXPECT_THAT(opened, ElementsAre("gifts", "question"));
}

TEST_F(EUIViewManagerTest, TheLoadingWindowStaysUntilTheLastWaitEnds) {
    UILoadingScope first(Scene(), 10);
    {
        UILoadingScope second(Scene(), 10);
        first.CloseScope();
        first.Dispose();
        menuViews.HideLoadingWindow();
        EXPECT_TRUE(IsLoading());
        EXPECT_EQ(Named<CanvasGroup>("UILoading").alpha, 0);
        Wait(1.1);
        EXPECT_EQ(Named<CanvasGroup>("UILoading").alpha, 1);
    }
    menuViews.ShowLoadingWindow(10);  // In the same frame in which the last window closes.
    EXPECT_TRUE(IsLoading());
    menuViews.HideLoadingWindow();
    EXPECT_FALSE(IsLoading());
}

TEST_F(EUIViewManagerTest, AWaitThatNobodyEndsRunsOut) {
    menuViews.ShowLoadingWindow(1);
    UILoadingScope(Scene(), 10).Dispose();
    EXPECT_TRUE(IsLoading());
    Wait(1.1);
    EXPECT_FALSE(IsLoading());
    UILoadingScope(Scene(), 10).Dispose();
    EXPECT_FALSE(IsLoading());
}

TEST_F(EUIViewManagerTest, TheLoadingWindowAlsoGuardsScreensThatOpenLater) {
    const UILoadingScope loading(Scene(), 10);
    const auto view = OpenView("later");
    Wait(0.3);
    TapAt(Beside);
    EXPECT_FALSE(view->IsClosed());
}

}  // namespace eui_view_manager_test

/*
 * Checks the views that open beside panels: tips, alerts, the confirm window at the end and the
 * groups of the HUD. OpenTip gives each Tip its own template key but the same class, so two tips
 * conflict by type and not by key. Calls, taps and events then act on the view system, and the
 * tests read whether a Tip is visible or which alert text is showing. Several cases repeat or
 * unbalance calls on purpose, because build state and hidden groups are counted.
 */
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/event_trigger.h"
#include "sim/building/building_events.h"
#include "sim/data/localization.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/soldiers/army_events.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/player_hands.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/framework/screens/ui_mutex_hide_handler.h"

namespace ui_view_system_test {

using testing::ElementsAre;

struct Tip : UIViewBase {
    std::function<void()> afterClose;

    // The base class finishes its part first, so afterClose may open another view from within the
    // closing.
    void OnClose() override {
        UIViewBase::OnClose();
        if (afterClose) afterClose();
    }
};

struct UIViewSystemTest : MatchScreensFixture {
    // The type must be registered before a template can name "Tip" as a component.
    UIViewSystemTest() { app.Need<ComponentTypes>().Register<Tip>("Tip"); }

    Ref<Tip> OpenTip(const std::string& flags = "", bool force = false) {
        const std::string key = "tip_" + std::to_string(++tips);
        Describe(key, R"({"rect": [100, 100], "Image": {}, "Tip": {)" + flags + "}}");
        // The Ref is empty if the view is refused, and it is the view already open if the new
        // template ignores a conflict.
        return Views().ShowUIView<Tip>(key, force);
    }

    std::string AlertText() {
        for (const auto& alert : Panels().panelHolder->GetAllWithin<CommonAlterView>()) {
            // An alert that has closed may still be among the holder's children, so closed ones
            // are skipped.
            if (!alert->IsClosed()) return alert->content->ParsedText();
        }
        return "";
    }

    int tips = 0;
};

TEST_F(UIViewSystemTest, TheRequestedTemplateDecidesAConflict) {
    const auto first = OpenTip(R"("conflictOption": "ignore", "viewMutexClose": false)");
    const auto second = OpenTip();
    // The option of the second template counts, not the "ignore" of the first. The first also opts
    // out of being closed as a mutex, so the conflict alone must have closed it.
    EXPECT_TRUE(first->IsClosed());
    EXPECT_EQ(OpenTip(R"("conflictOption": "ignore")"), second);
    EXPECT_FALSE(second->IsClosed());
    // Visibility goes by the exact class, so an open Tip does not count as a UIViewBase.
    EXPECT_FALSE(Views().IsViewVisible<UIViewBase>());
}

TEST_F(UIViewSystemTest, ViewsCloseEachOtherAsTheyAsk) {
    Views().ShowCommonAlertView("alert");
    const auto modest = OpenTip(R"("viewMutex": false, "viewMutexClose": false)");
    EXPECT_EQ(AlertText(), "alert");
    Views().ShowWarningAlertView("warning");
    EXPECT_EQ(AlertText(), "warning");
    // This tip neither closes others nor lets them close it, so it outlives both alerts.
    EXPECT_FALSE(modest->IsClosed());
    EXPECT_FALSE(OpenTip()->IsClosed());
    EXPECT_EQ(AlertText(), "");
}

TEST_F(UIViewSystemTest, AViewThatAClosingOpensStaysKnown) {
    // The second tip opens while the first is still being closed. If the system cleared its record
    // only after the closing, it would forget the new tip, and the next HideUIView could not close
    // it.
    OpenTip()->afterClose = [this] { OpenTip(); };
    Views().HideUIView(typeid(Tip));
    EXPECT_TRUE(Views().IsViewVisible<Tip>());
    Views().HideUIView(typeid(Tip));
    EXPECT_FALSE(Views().IsViewVisible<Tip>());
}

TEST_F(UIViewSystemTest, WhileBuildingOnlyForcedViewsOpen) {
    // An exit without an enter must not count. If it did, the sum would be -1 + 2 - 1 = 0 and the
    // plain tip below would open; as it is, one build state remains.
    Views().ExitBuildUIState();
    Views().EnterBuildUIState();
    Views().EnterBuildUIState();
    Views().ExitBuildUIState();
    EXPECT_FALSE(OpenTip());
    EXPECT_TRUE(OpenTip("", true));
    Views().ExitBuildUIState();
    EXPECT_TRUE(OpenTip());
}

TEST_F(UIViewSystemTest, EachTriggerClosesOnlyTheViewThatAsks) {
    Describe("panel", R"({"PanelBase": {}})");
    // Pairs each flag with the action that should close a view carrying it.
    const std::pair<std::string, std::function<void()>> triggers[] = {
        {"cameraMoveClose", [this] { Events().Dispatch<ON_MANUALLY_MOVE_CAMERA>(); }},
        {"panelMutex", [this] { Panels().InstantiatePanelByKey("panel")->Close(); }},
        {"clickClose", [this] { TapAt(Beside); }},
    };
    // Each round opens a tip with one flag, fires the two foreign triggers, which must leave it
    // open, and then its own.
    for (const auto& [flag, own] : triggers) {
        OpenTip('"' + flag + "\": true");
        Frame();
        // A tap on the tip itself must not count as a click outside, even with clickClose.
        TapAt({640, 360});
        for (const auto& [otherFlag, other] : triggers) {
            if (otherFlag != flag) other();
        }
        EXPECT_TRUE(Views().IsViewVisible<Tip>()) << flag;
        own();
        EXPECT_FALSE(Views().IsViewVisible<Tip>()) << flag;
    }
    OpenTip();
    Frame();
    Events().Ask<ON_GAME_OVER>();
    EXPECT_FALSE(Views().IsViewVisible<Tip>()) << "no view outlasts the match";
}

TEST_F(UIViewSystemTest, APassingBlockerAlsoPressesTheButtonBehindItOnce) {
    Describe("below", R"({"base": "kit_button", "rect": ["left", 20, 0, 180, 52]})");
    Button& below = *app.Need<Templates>().Instantiate("below", Named("MainBtnList"))->Get<Button>();
    int clicks = 0;
    below.onClick.Listen(app, [&] { ++clicks; });

    for (const bool passes : {false, true}) {
        OpenTip(std::string(R"("clickClose": true, "PassClickEvent": )") + (passes ? "true" : "false"));
        Frame();
        Tap("below");
        EXPECT_FALSE(Views().IsViewVisible<Tip>());
        // The count runs on over both rounds: 0 after the blocker that keeps the click, 1 after
        // the one that passes it on.
        EXPECT_EQ(clicks, int(passes));
        EXPECT_FALSE(below.IsPressed());
        Wait(0.4);
    }
}

TEST_F(UIViewSystemTest, ADragBehindAPassingBlockerIsNotLost) {
    Describe("below", R"({"rect": ["left", 20, 0, 180, 52], "Image": {}, "EventTrigger": {}})");
    EventTrigger& below = *app.Need<Templates>().Instantiate("below", Named("MainBtnList"))->Get<EventTrigger>();
    std::string told;
    below.onDown.Listen(app, [&](const PointerData&) { told += "down "; });
    below.onDrag.Listen(app, [&](const PointerData&) { told += "drag "; });
    below.onUp.Listen(app, [&](const PointerData&) { told += "up "; });

    OpenTip(R"("clickClose": true, "PassClickEvent": true)");
    Frame();
    const Vector2 from = RectTransform::Of(below.GetObject()).WorldRect().Center();
    Touch(1, TouchPhase::Began, from);
    // The finger leaves the target by moving 200 to the right, yet drag and up must still go to
    // where the press began.
    Touch(1, TouchPhase::Moved, from + Vector2{200, 0});
    Touch(1, TouchPhase::Ended, from + Vector2{200, 0});
    EXPECT_EQ(told, "down drag up ");
    EXPECT_FALSE(Views().IsViewVisible<Tip>());
}

TEST_F(UIViewSystemTest, APlayerWhoHasJustClickedIsBusyHoweverQuickTheClick) {
    constexpr Vector2 Place = {640, 360};
    // Lets earlier activity grow old enough that the player counts as idle.
    Wait(20);
    EXPECT_FALSE(Scene().Need<PlayerHands>().IsPlayerBusy());
    // Press and release arrive within one frame, so code that only looks at the button's state
    // once per frame would miss the click.
    Frame([=](Input& input) { input.FeedMouse(true, Place), input.FeedMouse(false, Place); });
    Wait(1);
    EXPECT_TRUE(Scene().Need<PlayerHands>().IsPlayerBusy());
}

TEST_F(UIViewSystemTest, WaitingAlertsComeInTurn) {
    Events().Ask<ENABLE_ALERT_VIEW>({false});
    // A message that comes while alerts are disabled is dropped, not kept for later.
    Views().ShowCommonAlertView("dropped", true);
    Events().Ask<ENABLE_ALERT_VIEW>({true});
    for (const char* message : {"one", "two", "three", "never"}) Views().ShowCommonAlertView(message, true);
    Views().ShowCommonAlertView("urgent");
    // The turns must go on during a pause.
    GetMatch().Pause();

    std::vector<std::string> seen;
    for (int look = 0; look < 4; ++look) {
        // Looks after 1, 3.1, 5.2 and 7.3 seconds, a little more than two seconds apart, so each
        // look finds the next message.
        Wait(look == 0 ? 1 : 2.1);
        seen.push_back(AlertText());
    }
    EXPECT_THAT(seen, ElementsAre("urgent", "one", "two", "three"));
    // Leaving the game ends the turns: 2.1 seconds later, when another message would be due, none
    // is shown.
    Events().Dispatch<ON_EXIT_GAME>();
    Wait(2.1);
    EXPECT_EQ(AlertText(), "");
}

TEST_F(UIViewSystemTest, AnAlertOfTheMatchHasItsFirstLineAsTitleAndTakesNoTouch) {
    app.Need<Localization>().SetLanguage(Localization::English);
    // The arguments fill {0} with 3 and {1} with 5. The text up to the line break becomes the
    // large golden title, and the rest stays plain.
    Events().Ask<SHOW_COMMON_ALERT>({"第{0}波进攻！\n还剩下{1}个波次！", {"3", "5"}});
    Wait(0.5);
    EXPECT_THAT(Named<Label>("band/text").Text(),
                testing::MatchesRegex(
                    "<size=31.[12][0-9]*><color=gold><b>Wave 3 sets out!</b></color></size>\nWaves still to come: 5"));
    EXPECT_FALSE(app.Need<Canvases>().Raycast(MiddleOf("band")));
}

TEST_F(UIViewSystemTest, HudGroupsAreHiddenByKindAndCount) {
    const auto alphasAfter = [this](auto change) {
        change(Scene(), MutexUIType::BuildingIssueIcon);
        Wait(0.25);
        // The second group is the control: hiding one kind must leave its alpha at 1.
        return std::pair(CanvasGroup::Of(Named("BuildingIssueIcon")).alpha, CanvasGroup::Of(Named("EnemyHints")).alpha);
    };
    const std::pair<float, float> hidden = {0, 1}, shown = {1, 1};
    // A show without a hide must not be saved up. After it, two hides need two shows, so the group
    // is still hidden after the first of them.
    EXPECT_EQ(alphasAfter(UIMutexHideHandler::MutexShowUI), shown);
    EXPECT_EQ(alphasAfter(UIMutexHideHandler::MutexHideUI), hidden);
    EXPECT_EQ(alphasAfter(UIMutexHideHandler::MutexHideUI), hidden);
    EXPECT_EQ(alphasAfter(UIMutexHideHandler::MutexShowUI), hidden);
    EXPECT_EQ(alphasAfter(UIMutexHideHandler::MutexShowUI), shown);
}

TEST_F(UIViewSystemTest, AtTheEndTheInterfaceStepsAsideAndReturns) {
    bool confirmed = false;
    menuViews.ShowGameOverConfirmView({.content = "Again?", .confirmCall = [&] { confirmed = true; }});
    Wait(0.3);
    Tap("look");
    Wait(0.3);
    EXPECT_EQ(Named<CanvasGroup>("OverLayCanvas").alpha, 0);
    // While the interface is faded out, its confirm button must not react to a tap.
    Tap("buttons/confirm");
    EXPECT_FALSE(confirmed);

    Tap("recover");
    Wait(0.3);
    EXPECT_FALSE(Exists("recover"));
    Tap("buttons/confirm");
    EXPECT_TRUE(confirmed);
}

}  // namespace ui_view_system_test

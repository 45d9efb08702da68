/*
 * Checks how panels open, stack, take the shared cover, pause the match and close again in a
 * loaded match scene. Open builds a template from a key and a string of flags, and the panel
 * system instantiates it or refuses with an empty Ref. The tests then drive pops, taps, events and
 * waiting time, and read the panels' closed state, the pause and the holders of the interface.
 * Waits between steps matter, because closing and the cover take time and a tap can come too
 * early.
 */
#include "sim/building/building_events.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/screens_fixture.h"

namespace panel_system_test {

struct SpecialPanel : PanelBase {};

struct PanelSystemTest : MatchScreensFixture {
    Ref<PanelBase> Open(const std::string& key, const std::string& flags = "") {
        // The flags are spliced between the braces of PanelBase, so they must be a comma-separated
        // list of JSON members or empty.
        Describe(key, R"({"base": "kit_screen", "PanelBase": {)" + flags + "}}");
        return Panels().InstantiatePanelByKey(key);
    }
    // Judges a holder by whether it takes touches, not by its alpha.
    bool IsShown(std::string_view holder) { return Named<CanvasGroup>(holder).blocksRaycasts; }

    const std::string Stacks = R"("popPanelWhenOpen": false)";
};

TEST_F(PanelSystemTest, ReplacesOrStacksButNeverOpensTheTopOneTwice) {
    const auto replaced = Open("replaced"), plain = Open("plain");
    EXPECT_TRUE(replaced->IsClosed());
    EXPECT_FALSE(Open("plain"));

    // The braces are evaluated from left to right, so the panels open in the order of the array.
    // The second "a" is allowed because "b" lies on top by then; only the key of the top panel is
    // refused.
    const Ref<PanelBase> stack[] = {plain, Open("a", Stacks), Open("b", Stacks), Open("a", Stacks)};
    for (int top = 3; top >= 0; --top) {
        // Checking before each pop shows that the pop before it closed one panel and no more.
        ASSERT_FALSE(stack[top]->IsClosed());
        Panels().PopPanel();
        EXPECT_TRUE(stack[top]->IsClosed());
    }
    EXPECT_FALSE(Panels().CurrentHasPanelShow());
    // A pop with nothing open must do no harm.
    Panels().PopPanel();

    Panels().enableOnePanelMode = true;
    const auto lower = Open("a", Stacks);
    // In this mode "b" closes "a" although its own flag asks to keep the panel below.
    Open("b", Stacks);
    EXPECT_TRUE(lower->IsClosed());
}

TEST_F(PanelSystemTest, KnowsPanelsByTheirExactClass) {
    app.Need<ComponentTypes>().Register<SpecialPanel>("SpecialPanel");
    Describe("special", R"({"SpecialPanel": {}})");
    EXPECT_TRUE(Panels().Show<SpecialPanel>("special"));
    // SpecialPanel derives from PanelBase, yet asking for the base must not find it.
    EXPECT_FALSE(Panels().IsPanelVisible(typeid(PanelBase)));
    Open("above", Stacks);
    EXPECT_TRUE(Panels().IsPanelVisible(typeid(SpecialPanel)));
}

TEST_F(PanelSystemTest, APanelClosesItselfOnceAndNeverAnother) {
    const std::string flags = Stacks + R"(, "pauseGaming": true, "hideResourcePanel": true)";
    const auto lower = Open("lower", flags), upper = Open("upper", flags);
    lower->Close();
    // The second call must not fall through to the panel on top, which is still open.
    lower->Close();
    EXPECT_FALSE(upper->IsClosed());
    // Both panels asked for the pause and the hidden holder, so one of the two releases changes
    // nothing yet.
    EXPECT_TRUE(IsPaused());
    EXPECT_FALSE(IsShown("ResourcePanel"));

    Wait(0.2);  // The closing animation also runs while the match is paused.
    EXPECT_FALSE(lower);
    // Destroying the object without Close must release the pause and the holder as well.
    upper->GetObject().DestroyNow();
    EXPECT_FALSE(IsPaused());
    EXPECT_TRUE(IsShown("ResourcePanel"));
    EXPECT_FALSE(Panels().CurrentHasPanelShow());
}

TEST_F(PanelSystemTest, ThePlayersPauseOutlastsAPanel) {
    const auto panel = Open("pausing", R"("pauseGaming": true)");
    GetMatch().Pause();
    panel->Close();
    EXPECT_TRUE(IsPaused());
    GetMatch().Resume();
    EXPECT_FALSE(IsPaused());
}

TEST_F(PanelSystemTest, AHolderReturnsWithItsLastRelease) {
    Panels().ReleaseGameUI(Panels().mainBtnHodler);  // The buttons are not hidden yet, so this must not count.
    Panels().ReleaseGameUI(Panels().mainBtnHodler);
    Open("hiding", R"("hideMainBtn": true)");
    Views().EnterBuildUIState();
    // The panel and the build state both hide the buttons; this pop takes back only the panel's
    // share.
    Panels().PopPanel();
    EXPECT_FALSE(IsShown("MainBtnList"));
    EXPECT_TRUE(IsShown("GameControlPanel"));
    Views().ExitBuildUIState();
    Wait(0.3);
    EXPECT_TRUE(IsShown("MainBtnList"));
    EXPECT_EQ(RectOf("MainBtnList").Min(), Vector2());
}

TEST_F(PanelSystemTest, TheCoverServesTheUppermostPanelThatAsks) {
    const std::string covered = Stacks + R"(, "showBlackCover": true)";
    const auto firm = Open("firm", covered + R"(, "closeWhenClickBlackCover": false)");
    const auto light = Open("light", covered);
    Wait(0.3);
    TapAt({640, 360});
    EXPECT_FALSE(light->IsClosed());
    Tap("cover/close");
    EXPECT_TRUE(light->IsClosed());

    Wait(0.3);
    EXPECT_EQ(Named<CanvasGroup>("cover").alpha, 1);
    // With "light" gone the cover serves "firm", which refuses clicks on it, so the cover stays
    // while its close button is scaled to nothing.
    EXPECT_EQ(Named("cover/close").Scale().x, 0);
    TapAt(Beside);
    EXPECT_FALSE(firm->IsClosed());

    const auto deaf = Open("deaf", R"("showBlackCover": true, "closeWhenClickSpace": false)");
    Wait(0.3);
    TapAt(Beside);
    EXPECT_FALSE(deaf->IsClosed());
    const auto young = Open("young", R"("showBlackCover": true)");
    Wait(0.1);
    TapAt(Beside);  // The second half of a double tap.
    EXPECT_FALSE(young->IsClosed());
    Wait(0.3);
    TapAt(Beside);
    Wait(0.2);
    EXPECT_FALSE(Panels().CurrentHasPanelShow());
    EXPECT_EQ(Named("cover").Scale().x, 0);
}

TEST_F(PanelSystemTest, TheCameraClosesOnlyATopPanelThatAsks) {
    // "shy" asks but is not on top, and "firm" is on top but does not ask, so the first event
    // closes neither.
    const auto shy = Open("shy", R"("closeWhenCameraMove": true)"), firm = Open("firm", Stacks);
    Events().Dispatch<ON_MANUALLY_MOVE_CAMERA>();
    EXPECT_FALSE(shy->IsClosed() || firm->IsClosed());
    firm->Close();
    Events().Dispatch<ON_MANUALLY_MOVE_CAMERA>();
    EXPECT_TRUE(shy->IsClosed());
}

TEST_F(PanelSystemTest, AfterTheEndOnlyItsPanelsOpen) {
    const auto offer = Open("offer", R"("pauseGaming": true)"), below = Open("below", Stacks);
    Events().Ask<ON_GAME_OVER>();
    EXPECT_TRUE(offer->IsClosed() && below->IsClosed()) << "they would stand behind the end";
    // A refused panel must not take the pause either.
    EXPECT_FALSE(Open("late", R"("pauseGaming": true)"));
    EXPECT_FALSE(IsPaused());
    EXPECT_TRUE(Panels().CanShow("game_over_panel"));
    EXPECT_TRUE(Panels().CanShow("endless_finish_panel"));
}

TEST_F(PanelSystemTest, TheSceneMayEndUnderOpenScreens) {
    Open("all", R"("pauseGaming": true, "showBlackCover": true, "hideMiniMap": true)");
    Views().ShowCommonAlertView("alert");
    menuViews.ShowConfirmView({"question"});
    LoadEmptyScene();
    EXPECT_FALSE(menuViews.HasOpenViewOrPanel());
    // Gives animations and timers left over from the old scene time to run, so that one reaching
    // for a destroyed object would show up here.
    Wait(3);
}

}  // namespace panel_system_test

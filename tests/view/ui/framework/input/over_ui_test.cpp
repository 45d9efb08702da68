#include <gmock/gmock.h>

#include "engine/ui/ui_fixture.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/input/track_btn_click.h"
#include "view/ui/framework/input/ui_raycast_blocker.h"

namespace over_ui_test {

using testing::ElementsAre;

struct OverUi : UiFixture {
    OverUi() : UiFixture(StartView) {
        auto& touches = app.Need<TouchEventsListener>();
        touches.ListenClickGesture(app, [this](Vector2) { return heard.push_back("map"), true; });
        touches.ListenPinchGesture(app, [this](float) { heard.push_back("zoom"); });
        app.Need<EventBus>().Listen<TRACK_UI_EVENT>(
            app, [this](const TrackUiEventArg& event) { heard.push_back(event.eventKey + event.properties); });
    }

    std::vector<std::string> heard;
};

TEST_F(OverUi, ATapGoesToTheButtonOrToTheMapAndBehindABlockerToNeither) {
    Show(
        R"({"name": "build", "base": "kit_button", "rect": ["bottom_left", 200, 60], "TrackBtnClick": {"buttonKey": "b"}})");
    const auto tapBoth = [&] { Tap("build"), Wait(0.2), TapAt({640, 360}); };
    tapBoth();
    Miscs::CreateUIRaycastBlocker(canvas->GetScope());
    tapBoth();
    EXPECT_THAT(heard, ElementsAre(R"(btn_clicked_event{"btn_key":"b"})", "map"));
}

// The mouse leaves a button, reaches the map, presses and releases within one frame.
TEST_F(OverUi, ATapOnTheMapCountsRightAfterTheMouseWasOnAButton) {
    Show(R"({"name": "build", "base": "kit_button", "rect": ["bottom_left", 200, 60]})");
    const auto click = [this](Vector2 pixel) {
        Frame([=](Input& input) { input.FeedMouse(true, pixel), input.FeedMouse(false, pixel); });
        Frame();
    };
    click(MiddleOf("build"));
    click({640, 360});
    EXPECT_THAT(heard, ElementsAre("map"));

    // On a fast screen the same movement takes many frames.
    for (float y = 30; y < 120; y += 15) Frame([=](Input& input) { input.mousePosition = {100, y}; }, 1.0 / 144);
    click({100, 120});
    EXPECT_THAT(heard, ElementsAre("map", "map"));
}

// A button must get a quick tap in the same frame, because the button may be destroyed before the next frame.
TEST_F(OverUi, AQuickTapReachesWhatGoesInTheSameFrame) {
    for (const bool usesMouse : {false, true}) {
        Object& button = Show(
            R"({"name": "build", "base": "kit_button", "rect": ["bottom_left", 200, 60], "TrackBtnClick": {"buttonKey": "b"}})");
        const Vector2 place = MiddleOf("build");
        Frame([=](Input& input) {
            for (const bool down : {true, false})
                usesMouse ? input.FeedMouse(down, place)
                          : input.Feed(0, down ? TouchPhase::Began : TouchPhase::Ended, place);
        });
        button.DestroyNow();
        Frames(3);
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre(R"(btn_clicked_event{"btn_key":"b"})")) << usesMouse;
    }
}

TEST_F(OverUi, TheWheelOverAListDoesNotZoomTheTown) {
    Show(R"({"name": "list", "base": "kit_scroll", "rect": [200, 200]})");
    MoveMouse(MiddleOf("list"), 1);
    MoveMouse({10, 10}, 1);
    EXPECT_THAT(heard, ElementsAre("zoom"));
}

}  // namespace over_ui_test

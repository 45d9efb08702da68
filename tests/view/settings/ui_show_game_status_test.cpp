#include "view/settings/ui_show_game_status.h"

#include <gtest/gtest.h>

#include "engine/ui/ui_fixture.h"
#include "view/view_components.h"

namespace ui_show_game_status_test {

class GameStatus : public UiFixture {
protected:
    GameStatus() { RegisterSettingsComponents(app.Need<ComponentTypes>(), app.Need<Handlers>()); }
};

TEST_F(GameStatus, ShowsTheRoundTripInItsColour) {
    Show(R"({"name": "status", "UIShowGameStatus": {"FPSText": "text"},
             "children": [{"name": "text", "Label": {"text": "?"}}]})");
    const Label& label = Named<Label>("text");
    EXPECT_EQ(label.Text(), "");
    Wait(0.6);
    EXPECT_EQ(label.ParsedText(), "10ms");
    EXPECT_NEAR(Named<UIShowGameStatus>("status").Fps(), 30, 0.01);

    int roundTrip = 0;
    app.Need<EventBus>().Listen<GRAB_ROOM_ROUND_TRIP_TIME>(
        *canvas, [&](RoundTripTimeArg& time) { time.milliseconds = roundTrip; });
    const std::pair<int, const char*> cases[] = {{100, "<color=#CCCC03FF>100ms</color>"},
                                                 {299, "<color=#FF6603FF>299ms</color>"},
                                                 {900, "<color=#FF1A03FF>900ms</color>"}};
    for (const auto& [milliseconds, text] : cases) {
        roundTrip = milliseconds;
        Wait(0.6);
        EXPECT_EQ(label.Text(), text);
    }
}

}  // namespace ui_show_game_status_test

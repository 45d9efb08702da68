#include "view/panels/end/battle_game_over_panel.h"

#include <gmock/gmock.h>

#include "engine/object/scenes.h"
#include "online/loading/loading_manager.h"
#include "sim/building/building_events.h"
#include "view/test_backend.h"
#include "view/test_room_scene.h"
#include "view/ui/framework/screens/panel_system.h"

namespace battle_game_over_panel_test {

using testing::HasSubstr;

constexpr char Report[] = "/GameMatch/ReportPlayerLostBattleConnection", Result[] = "/GameMatch/GetUserBattleInfo";

struct EndOfBattle : testing::Test, TestRoomScene {
    EndOfBattle() : TestRoomScene(GameMode::Battle) {}

    auto TimesAsked(std::string_view path) {
        return std::ranges::count_if(backend.Requests(), [&](const auto& one) { return one.target.starts_with(path); });
    }
    void ShowEnd() { Scene().Need<PanelSystem>().Show<BattleGameOverPanel>("battle_game_over_panel")->Init(); }

    TestBackend backend{*this};
};

TEST_F(EndOfBattle, IsReportedOnceAndAskedForUntilThereIsAPlace) {
    const auto tryAgain = [&](const char* path, const PeerAnswer& answer) {
        backend.On(path, answer);
        ASSERT_TRUE(WaitFor([&] { return IsShown("buttons/retry"); })) << path;
        EXPECT_THAT(TextOf("sheet/rank"), HasSubstr("does not answer"));
        Wait(0.5);
        Tap("buttons/retry");
    };
    backend.On(Report, PeerAnswer::Status(500));
    backend.On(Result, PeerAnswer::Status(500));
    ShowEnd();
    ASSERT_TRUE(WaitFor([&] { return TimesAsked(Report) == 1; }));
    tryAgain(Report, TestBackend::Refusal(ErrorKind::NO_ROOM));  // The player has already left: this is no failure.
    ASSERT_TRUE(WaitFor([&] { return TimesAsked(Result) == 1; }));
    tryAgain(Result, PeerAnswer::Ok(R"({"lastRank":2,"lastScoreChange":-5})"));
    ASSERT_TRUE(WaitFor([&] { return IsShown("buttons/leave"); }));
    EXPECT_EQ(TextOf("sheet/rank"), "Place 3!\nStars: -5");
    EXPECT_FALSE(IsShown("buttons/retry"));
    EXPECT_EQ(TimesAsked(Report), 2);
    EXPECT_EQ(TimesAsked(Result), 2);

    const int lastFrame = GetMatch().Need<FrameSyncService>().CurrentFrameIndex();
    Play(1);  // The other players continue.
    EXPECT_EQ(GetMatch().Need<FrameSyncService>().CurrentFrameIndex(), lastFrame);
}

TEST_F(EndOfBattle, DoesNotShowThePlaceOfAnEarlierOne) {
    app.Need<LoadingManager>().RoomInfo = RoomInfo{.RoomId = 8};
    backend.On(Report, TestBackend::Refusal(ErrorKind::NO_ROOM));
    backend.On(Result, PeerAnswer::Ok(R"({"lastPlayedRoomId":7,"lastRank":0,"lastScoreChange":1})"));
    ShowEnd();
    ASSERT_TRUE(WaitFor([&] { return IsShown("buttons/leave"); }));
    EXPECT_EQ(TextOf("sheet/rank"), "The server no longer has this match");
}

// If both halls fall at the same moment, both players get the first place.
TEST_F(EndOfBattle, ExplainsAnUnexpectedPlaceOrScore) {
    const auto panel = Scene().Need<PanelSystem>().Show<BattleGameOverPanel>("battle_game_over_panel");
    panel->ShowRank({.LastRank = 0, .LastScoreChange = 1});
    EXPECT_EQ(TextOf("sheet/rank"), "Place 1!\nStars: +1");
    panel->ShowRank({.LastRank = 0, .LastScoreChange = 0});
    EXPECT_THAT(TextOf("sheet/rank"), HasSubstr("less than a minute")) << "the other has left at once";
    GameOverArg end = {.win = false};
    GetMatch().Need<EventBus>().Dispatch<SET_GAME_OVER>(end);
    panel->ShowRank({.LastRank = 0, .LastScoreChange = 0});
    EXPECT_TRUE(IsShown("stage/rays"));
    EXPECT_EQ(TextOf("sheet/rank"), "Place 1!\nStars: +0\nNo town has held out longer than yours.");
    panel->ShowRank({.LastRank = 1, .LastScoreChange = -1});
    EXPECT_EQ(TextOf("sheet/rank"), "Place 2!\nStars: -1");
    EXPECT_FALSE(IsShown("stage/rays")) << "nobody cheers the beaten";
}

// The battle's server may have stopped for good.
TEST_F(EndOfBattle, LetsThePlayerGoWithoutTheServerWhichHearsOfItLater) {
    app.Need<Scenes>().Describe(MenuSceneName, [](Object&) {});
    backend.On(Report, PeerAnswer::Closing());
    ShowEnd();
    ASSERT_TRUE(WaitFor([&] { return IsShown("buttons/leave"); }));
    Wait(0.5);
    Tap("buttons/leave");
    ASSERT_TRUE(WaitFor([&] { return app.Need<Scenes>().Name() == MenuSceneName; }));
    ASSERT_TRUE(WaitFor([&] { return TimesAsked(Report) == 2; }));
    backend.On(Report, PeerAnswer::Ok("true"));
    ASSERT_TRUE(WaitFor([&] { return TimesAsked(Report) == 3; }));
    Wait(5);
    EXPECT_EQ(TimesAsked(Report), 3);
}

}  // namespace battle_game_over_panel_test

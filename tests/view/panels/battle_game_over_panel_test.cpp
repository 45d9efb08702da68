#include "view/panels/end/battle_game_over_panel.h"

#include <gmock/gmock.h>

#include "view/test_backend.h"
#include "view/test_room_scene.h"
#include "view/ui/framework/screens/panel_system.h"

namespace battle_game_over_panel_test {

using testing::HasSubstr;

// He leaves with his result, or tries again for what is still lacking.
TEST(BattleGameOverPanel, ReportsOnceAndAsksUntilThereIsAPlace) {
    constexpr char Report[] = "/GameMatch/ReportPlayerLostBattleConnection", Result[] = "/GameMatch/GetUserBattleInfo";
    TestRoomScene game(GameMode::Battle);
    TestBackend backend(game);
    const auto timesAsked = [&](std::string_view path) {
        return std::ranges::count_if(backend.Requests(), [&](const auto& one) { return one.target.starts_with(path); });
    };
    const auto tryAgain = [&](const char* path, const PeerAnswer& answer) {
        backend.On(path, answer);
        ASSERT_TRUE(backend.WaitFor([&] { return game.IsShown("buttons/retry"); })) << path;
        EXPECT_FALSE(game.IsShown("buttons/leave"));
        EXPECT_THAT(game.TextOf("sheet/rank"), HasSubstr("does not answer"));
        game.Wait(0.5);
        game.Tap("buttons/retry");
    };
    backend.On(Report, PeerAnswer::Status(500));
    backend.On(Result, PeerAnswer::Status(500));
    game.Scene().Need<PanelSystem>().Show<BattleGameOverPanel>("battle_game_over_panel")->Init();
    game.Wait(5);                                                // The banner comes first.
    tryAgain(Report, TestBackend::Refusal(ErrorKind::NO_ROOM));  // Gone already, which is as good.
    ASSERT_TRUE(backend.WaitFor([&] { return timesAsked(Result) == 1; }));
    tryAgain(Result, PeerAnswer::Ok(R"({"lastRank":2,"lastScoreChange":-5})"));
    ASSERT_TRUE(backend.WaitFor([&] { return game.IsShown("buttons/leave"); }));
    EXPECT_EQ(game.TextOf("sheet/rank"), "Place 3!\nScore -5");
    EXPECT_FALSE(game.IsShown("buttons/retry"));
    EXPECT_EQ(timesAsked(Report), 2);
    EXPECT_EQ(timesAsked(Result), 2);

    const int lastFrame = game.GetMatch().Need<FrameSyncService>().CurrentFrameIndex();
    game.Play(1);  // The others go on.
    EXPECT_EQ(game.GetMatch().Need<FrameSyncService>().CurrentFrameIndex(), lastFrame);
}

}  // namespace battle_game_over_panel_test

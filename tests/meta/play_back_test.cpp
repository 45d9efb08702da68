#include "meta/game_at_the_menu.h"
#include "server/test_server.h"
#include "sim/building/building_events.h"
#include "sim/match/match.h"
#include "view/scenes/match_runner.h"

namespace play_back_test {

// A town that is seen again is as it was, and its end neither is paid nor takes anything that the player has.
TEST(PlayBack, ShowsAMatchAgainAndChangesNothingElse) {
    const TestServer server;
    GameAtTheMenu game;
    game.SignIn(server.Url());
    auto& loading = game.app.Need<LoadingManager>();
    const auto match = [&game]() -> Match& {
        return game.app.Need<Scenes>().Root().GetScope().Need<HostedMatch>().match;
    };

    game.EnterMatch("difficulties/menu_difficulty_button");
    game.GetMatch().StartGame();
    game.Wait(8);
    game.Await(game.GetMatch().SaveRun());
    const MatchRecord record = MatchRecord::FromText(match().Record().ToText());
    const uint64_t hash = match().Hash().FullValue();
    const int mapSeed = loading.GetFreeMapSeed(0, 0);
    game.app.Need<Scenes>().Load(MenuSceneName);
    game.Wait(1);

    loading.SetPlayBack(record);
    loading.StartPlayBack();
    game.PassLoadingScene();
    ASSERT_TRUE(match().Need<RoomLink>().IsPlayBack());
    EXPECT_FALSE(game.IsThere("guide"));  // He has been shown all that.
    ASSERT_TRUE(game.WaitFor([&] { return !match().Need<RoomLink>().IsPlayBack(); }));
    EXPECT_EQ(match().Hash().FullValue(), hash);

    GameOverArg end = {false};
    match().Need<EventBus>().Dispatch<SET_GAME_OVER>(end);
    game.Wait(8);
    game.Tap("buttons/leave");
    ASSERT_TRUE(game.WaitFor([&] { return game.SceneName() == MenuSceneName; }));
    game.Wait(1);
    EXPECT_EQ(server.Sql("SELECT count(*) FROM results"), "0\n");
    EXPECT_EQ(loading.GetFreeMapSeed(0, 0), mapSeed);

    loading.ClearPlayBack();
    game.EnterMatch("page/continue");  // His own town is still there.
    EXPECT_EQ(game.GetMatch().Read<MatchSetup>().startTime, record.setup.startTime);
    EXPECT_FALSE(game.GetMatch().Read<MatchSetup>().isPlayBack);
}

}  // namespace play_back_test

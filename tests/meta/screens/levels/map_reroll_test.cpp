#include <atomic>

#include "meta/game_at_the_menu.h"
#include "online/backend/game_messages.h"
#include "online/lossy_road.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/story/free_map_reroll.h"
#include "server/test_server.h"
#include "sim/core/game_timer.h"

namespace map_reroll_test {

using Loses = LossyRoad::Loses;

// The server takes the coins for another map, but its reply is lost.
struct MapReroll : testing::Test {
    MapReroll() {
        game.SignIn(road.Url());
        SetCoins(1000);
        game.FetchAll();
        game.Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT, 2);
        loading.SetFreeMapRerollTimes(0, 0, 1);
        game.BeginTown();
        game.Wait(1);
        town = Town().startTime;
        road.Lose(GameApi::GetUserStoryMapPlayedInfo, Loses::Requests);
        road.On(GameApi::ReRollFreeMap, [this](const PeerRequest&) {
            SetCoins(950);
            while (!isLost) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return PeerAnswer::Closing();
        });
    }

    const MatchSetup& Town() { return game.GetMatch().Read<MatchSetup>(); }
    void SetCoins(int coins) const {
        server.Sql(fmt::format("UPDATE players SET state = json_set(state, '$.assets.CoinCount', {})", coins));
    }
    void AskForAnotherMap() {
        for (const char* button : {"buttons/reroll", "buttons/confirm"}) {
            game.Tap(button);
            game.Wait(1);
        }
    }
    void LetTheGameLook() {
        isLost = true;
        road.Restore(std::string(GameApi::GetUserStoryMapPlayedInfo.path));
        game.Await(game.Account().Need<FreeMapReroll>().Pay(0, 0));  // Waits for the running payment.
    }

    TestServer server;
    LossyRoad road{server.Port()};
    std::atomic<bool> isLost = false;
    GameAtTheMenu game;
    LoadingManager& loading = game.app.Need<LoadingManager>();
    int64_t town = 0;
};

TEST_F(MapReroll, ThatComesTooLateLeavesTheTownAndIsKeptForAnother) {
    AskForAnotherMap();
    game.Wait(10);  // The loading window gives up.
    game.Tap("buttons/start");
    LetTheGameLook();
    EXPECT_TRUE(game.WaitFor([this] { return game.Account().Need<FreeMapReroll>().NextCost(0, 0) == 0; }));
    game.Wait(5);
    EXPECT_EQ(Town().startTime, town);
    EXPECT_FALSE(game.GetMatch().Read<GameTimer>().TimeFreeze());
    EXPECT_EQ(game.Account().Need<GamePaymentManager>().Coin(), 950);
    EXPECT_EQ(loading.GetFreeMapRerollTimes(0, 0), 1);
}

TEST_F(MapReroll, ThatIsAskedForTwiceIsPaidAndCountedOnce) {
    AskForAnotherMap();
    game.Wait(10);
    AskForAnotherMap();
    server.clock.Advance(std::chrono::minutes(1));
    LetTheGameLook();
    game.PassLoadingScene();
    EXPECT_NE(Town().startTime, town);
    EXPECT_EQ(loading.GetFreeMapRerollTimes(0, 0), 2);
    EXPECT_EQ(road.CountRequests(GameApi::ReRollFreeMap), 1);
    EXPECT_GT(game.Account().Need<FreeMapReroll>().NextCost(0, 0), 0);
}

}  // namespace map_reroll_test

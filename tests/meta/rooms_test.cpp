#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "meta/game_at_the_menu.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "server/test_server.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/state_hash.h"

namespace rooms_test {

constexpr int Ticks = 50;

// The second player has no screen.
TEST(Rooms, APlayerOpensOneAndPlaysInIt) {
    const TemporaryFolder folder;
    const TestServer server;
    GameAtTheMenu game;
    const auto waitFor = [&game](auto condition) {
        constexpr double FrameTime = 0.01;  // Real time, as the server's.
        for (int frame = 0; frame < 10'000 && !condition(); ++frame) {
            std::this_thread::sleep_for(std::chrono::duration<double>(FrameTime));
            game.Frame({}, FrameTime);
        }
        return condition();
    };

    game.SignIn(server.Url());
    const RoomLobby& lobby = PlayerScope(game.app).Need<RoomLobby>();
    game.Tap("rooms");
    game.Wait(0.5);
    game.Tap("ways/open");
    ASSERT_TRUE(waitFor([&] { return lobby.Room().has_value(); }));

    const std::string friendsGame = fmt::format("{} --server {} --join {} --ticks {} >{} 2>/dev/null &",
                                                (PackedDataFolder() / "../bin/headless").string(), server.Url(),
                                                lobby.Room()->RoomId, Ticks, (folder / "friend").string());
    ASSERT_EQ(std::system(friendsGame.c_str()), 0);
    ASSERT_TRUE(waitFor([&] { return lobby.Room()->PlayerList.size() == 2; }));
    game.Wait(0.5);
    game.Tap("place/buttons/start");
    ASSERT_TRUE(waitFor([&] { return game.SceneName() == MatchSceneName; }));
    ASSERT_TRUE(waitFor([&] { return game.GetMatch().Read<FrameSyncService>().CurrentFrameIndex() == Ticks - 1; }));
    const std::string hash = fmt::format("hash: {:016x}", game.GetMatch().Hash().SharedValue());

    const auto readFriends = [&] { return ReadFile(folder / "friend").value_or(""); };
    EXPECT_TRUE(waitFor([&] { return readFriends().find("hash: ") != std::string::npos; }));
    EXPECT_THAT(readFriends(), testing::HasSubstr(hash));
}

}  // namespace rooms_test

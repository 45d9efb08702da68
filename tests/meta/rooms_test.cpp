#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "meta/game_at_the_menu.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "online/updates/game_data_update.h"
#include "online/updates/other_tables.h"
#include "server/test_server.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/state_hash.h"

namespace rooms_test {

constexpr int Ticks = 50;

// As the start of the game does it.
void TakeTablesOfServer(GameAtTheMenu& game) {
    auto& services = PandrelService::GetSdk(game.app);
    services.InitDynamicConfig(
        game.Await(services.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>()).Unwrap());
    game.Await(game.app.Make<GameDataUpdate>(game.app).Update([](const UpdateProgress&) {}));
}

// The second player has no screen, and the server has other tables than both games.
TEST(Rooms, APlayerOpensOneAndPlaysInIt) {
    constexpr int HealthThere = 500;
    const TemporaryFolder folder;
    for (const auto& file : std::filesystem::directory_iterator(PackedDataFolder())) {
        if (file.path().extension() == ".json") std::filesystem::copy(file, folder.Path());
    }
    WriteOtherTables(folder / "Common.json", HealthThere);
    TestServer server;
    server.RestartWith([&](ServerSettings& settings) {
        settings.isForFriends = true;
        settings.tables = folder / "Common.json";
    });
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
    TakeTablesOfServer(game);
    const RoomLobby& lobby = PlayerScope(game.app).Need<RoomLobby>();
    game.Tap("ways/rooms");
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
    EXPECT_EQ(HealthOfHall(game.app.Need<Configurator>()), HealthThere);
    const std::string hash = fmt::format("hash: {:016x}", game.GetMatch().Hash().SharedValue());

    const auto readFriends = [&] { return ReadFile(folder / "friend").value_or(""); };
    EXPECT_TRUE(waitFor([&] { return readFriends().find("hash: ") != std::string::npos; }));
    EXPECT_THAT(readFriends(), testing::HasSubstr(hash));
}

}  // namespace rooms_test

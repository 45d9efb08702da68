#include "online/backend/server_time_manager.h"

#include <gmock/gmock.h>

#include "engine/time/wall_clock.h"
#include "online/backend/client_version_client.h"
#include "online/backend/server_utils.h"
#include "online/online_app.h"
#include "online/scripted_peer.h"

namespace server_time_manager_test {

// After one answer, the game knows the server's time, even if the device's clock changes later.
TEST(ServerTimeManager, KeepsTheServersTime) {
    constexpr int64_t DevicesTime = 1'700'000'000, ServersTime = 1'800'000'000;
    ScriptedPeer peer;
    OnlineApp app;
    auto& clock = app.Make<ManualWallClock>();
    app.Lend<WallClock>(clock);
    HttpClient http{app.Get<HttpStack>(), app.device, peer.Url()};
    app.Make<ClientVersionClient>(http);
    auto& time = app.Get<ServerTimeManager>();
    EXPECT_EQ(time.GetCurrentTimeStamp(), DevicesTime);

    const std::string path(ClientVersionApi::GetTimeStampMilliseconds.path);
    peer.On(path, PeerAnswer::Ok(std::to_string(ServersTime * 1000)));
    app.Await(time.Init());
    EXPECT_EQ(time.GetCurrentTimeStamp(), ServersTime);

    peer.On(path, PeerAnswer::Closing());
    clock.Advance(std::chrono::hours(9));
    app.time.Advance(100);
    app.Await(time.Init());
    EXPECT_EQ(time.GetCurrentTimeStamp(), ServersTime + 100);
}

}  // namespace server_time_manager_test

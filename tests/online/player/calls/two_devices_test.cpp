#include "online/backend/user_custom_data_client.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/player_fixture.h"
#include "server/calls/secrets.h"

namespace two_devices_test {

using Key = UserRemoteDataUtils::Key;
using testing::HasSubstr;

// The player's game, and a second device whose calls the test makes.
struct TwoDevices : PlayerFixture {
    TwoDevices() {
        Start();
        server.Sql(fmt::format("INSERT INTO sessions (digest, player, expires_at) VALUES ('{}', 1, {})",
                               DigestOfSecret(other.token), server.clock.UtcNow().UnixSeconds() + 3600));
    }

    int SendFromOther(const std::string& texts) const {
        return other.Request("POST", fmt::format("{}?userData={}", UserCustomDataApi::SetUserStringData.path, texts))
            .status;
    }

    RawClient other{.port = server.Port(), .token = "other"};
};

// The other device changes the value between the fetch and the sending.
TEST_F(TwoDevices, KeepWhatBothChangeInTheSameInstant) {
    int tries = 0;
    road.On(UserCustomDataApi::SetUserStringData, [&](const PeerRequest& request) {
        if (++tries == 1) {
            EXPECT_EQ(SendFromOther("21%7C7%3B1%7C38%7C1%3B1"), 200);
        }
        return road.Forward(request);
    });
    auto& values = Account().Need<UserRemoteDataUtils>();
    values.SetDicInt(Key::MENU_GUIDE_DIC, 4, 1);
    app->PlayUntil([&] { return tries == 2 && values.GetDicInt(Key::MENU_GUIDE_DIC, 7) == 1; }, 0.1);
    app->PlayUntil([&] { return State().custom.StrData.find("4;1") != std::string::npos; }, 0.1);
    EXPECT_THAT(State().custom.StrData, HasSubstr("7;1"));
    EXPECT_THAT(State().custom.StrData, HasSubstr("38|1;1"));

    // An earlier version of the game sends without fetching first. The server refuses it once, then takes its values.
    EXPECT_EQ(SendFromOther("38%7C1%3B1%3B2%3B1"), 400);
    EXPECT_EQ(SendFromOther("38%7C1%3B1%3B2%3B1"), 200);
    EXPECT_EQ(State().custom.StrData, "38|1;1;2;1");
}

TEST_F(TwoDevices, ShowTheNameThatWasChangedOnTheOther) {
    server.Sql("UPDATE players SET state = json_set(state, '$.info.Name', 'Berta')");
    app->Await(Account().Need<PlayerAccount>().Refresh());
    EXPECT_EQ(Account().Need<PlayerProfile>().User()->Name, "Berta");
}

}  // namespace two_devices_test

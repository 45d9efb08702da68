// The game's own client against the game's own server.

#include "online/online_app.h"
#include "online/services/service_core.h"
#include "online/services/service_settings.h"
#include "server/server_fixture.h"

namespace game_client_test {

using testing::HasSubstr;

struct Game : OnlineApp {
    explicit Game(const ServiceSettings& settings) {
        Get<ServiceSettings>() = settings;
        core = &Make<PandrelServiceCore>(*this, "Chinese", Make<GameConfig>());
        core->Context.PrepareHttpClient(core->Http());
        RPCClient::InstallGlobalStrictPandrelCertificateValidation(*this);
    }

    PandrelServiceCore* core;
};

TEST(GameClient, ByAddressAndPinItReadsTheNewsAndRedeemsACode) {
    TestServer server("0.0.0.0");
    server.RestartForFriends();
    server.TellNews();
    Game game(ServiceSettings::ForServer(fmt::format("https://127.0.0.1:{}", server.Port()), server.Pin()));
    const DateTimeOffset now = game.Await(game.core->GetUtcDateTimeFromRemoteServer());
    EXPECT_EQ(now, server.clock.UtcNow());
    EXPECT_THAT(game.Await(game.core->FetchAnnouncements(now)).Unwrap().at(0).Title, HasSubstr("城门"));

    const ServiceClient accounts("", game.core->Http(), {});
    const UserAuthService::LoginArgs guest{.LoginType = UniversalSdkType::Guest, .Credential = "{}"};
    game.core->Context.SetToken(*game.Await(accounts.Call(UserAuthService::Login, guest)).Unwrap().Session->Token);
    EXPECT_TRUE(game.Await(game.core->ExchangeAsync("FIRSTSTONE")).IsOk());
    EXPECT_THAT(game.Await(game.core->ExchangeAsync("FIRSTSTONE")).Error().Message, HasSubstr("已经使用"));

    // The page must be at the address that the game uses.
    EXPECT_THAT(game.Await(game.core->GetQuestionnaire("/questionnaire/first-days")).Unwrap(),
                testing::StartsWith(game.core->Http().BaseAddress()));
}

TEST(GameClient, ThePinOfAnotherServerDoesNotFit) {
    const TestServer server("0.0.0.0"), other("0.0.0.0");
    Game game(ServiceSettings::ForServer(fmt::format("https://127.0.0.1:{}", server.Port()), other.Pin()));
    const ServiceClient client("", game.core->Http(), {});
    EXPECT_EQ(game.Await(client.Call(TimeApi::UtcNow)).Error().Result.Error, CommonErrorCodes::NETWORK_UNTRUSTED);
}

}  // namespace game_client_test

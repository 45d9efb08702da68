#include "online/services/service_core.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/files/files.h"
#include "online/online_app.h"
#include "online/scripted_peer.h"
#include "online/services/agreement_client.h"
#include "online/services/config_manager.h"
#include "online/services/native_adapter.h"
#include "online/services/service_settings.h"
#include "online/tls_peer.h"
#include "support/expected_log.h"

namespace service_core_test {

using testing::ElementsAre;
using testing::Pair;

struct Agents : AgentHubPort {
    bool Inited() const override { return inited; }
    std::string callGetChannelId() override { return channel; }

    bool inited = true;
    std::string channel;
};

struct Hub : testing::Test {
    Hub() {
        config.Id = "game";
        config.Version = "2.1";
        config.Distro.Id = "store";
        app.Lend<AgentHubPort>(agents);
    }

    PandrelServiceCore& Start(const ServiceSettings& settings) {
        app.Get<ServiceSettings>() = settings;
        auto& core = app.Make<PandrelServiceCore>(app, "Chinese", config);
        core.Context.PrepareHttpClient(core.Http());
        return core;
    }
    PandrelServiceCore& Start() { return Start(ServiceSettings::ForServer(peer.Url())); }

    ScriptedPeer peer;
    Agents agents;
    GameConfig config;
    OnlineApp app;
};

TEST_F(Hub, ACallCarriesTheIdentityThatHeldWhenItWasMade) {
    PandrelServiceCore& core = Start();
    core.Context.SetToken("first");
    const auto call = core.SyncDistroSetting();
    core.Context.SetToken("");
    core.Context.SetGameLang("FarsiIran");
    app.Await(call);
    app.Await(core.SyncDistroSetting());

    const std::vector<PeerRequest> requests = peer.Requests();
    EXPECT_THAT(std::vector(requests[0].headers.begin() + 1, requests[0].headers.begin() + 10),
                ElementsAre(Pair("x-distro-id", "store"), Pair("x-unique-id", core.Context.UniqueId()),
                            Pair("x-locale", "en-US"), Pair("x-game-version", "2.1"), Pair("x-game-id", "game"),
                            Pair("x-sdk-version", "1.19.20.0"), Pair("Accept-Language", "zh-Hans-US, en-US"),
                            Pair("x-game-lang", "Chinese"), Pair("Authorization", "Bearer first")));
    EXPECT_EQ(requests[1].headers.First("Accept-Language"), "fa-IR, en-US");
    EXPECT_FALSE(requests[1].headers.First("Authorization"));
}

TEST_F(Hub, ABlendLearnsItsDistributionOnceTheAgentsAreReadyOrGivenUp) {
    config.Distro.SubDistroInfos["7"].Id = "seventh";
    PandrelServiceCore& core = Start();
    app.Await(core.EnsureInitialized());
    EXPECT_EQ(core.Context.DistroId(), "store");

    agents.inited = false;
    agents.channel = "7";
    const ExpectedLog attempts("agentHub not ready... False"), end("EnsureAgentHubInitializedRetryException");
    for (const Task<> waiting = core.EnsureInitialized(); !waiting.Done(); app.Need<MainThread>().RunQueued()) {
        app.time.Advance(0.25);
    }
    EXPECT_EQ(attempts.Lines().size(), 30u);
    EXPECT_EQ(app.time.Seconds(), 14.5);
    EXPECT_EQ(config.Distro.Id, "seventh");
    EXPECT_EQ(core.Http().DefaultRequestHeaders().First("x-distro-id"), "seventh");
}

TEST_F(Hub, AnnouncementsAreThoseLiveAtTheServersTime) {
    PandrelServiceCore& core = Start();
    peer.On("/Time/UtcNow", PeerAnswer::Ok(R"({"time":"1700000000000"})"));
    const DateTimeOffset now = app.Await(core.GetUtcDateTimeFromRemoteServer());
    peer.On("/Announcement/Announcements", PeerAnswer::Ok(R"([
        {"title":"begins","availableSince":"2023-11-15T06:13:20+08:00"},
        {"title":"later","availableSince":"2023-11-14T22:13:21Z"},
        {"title":"ends","availableUntil":"2023-11-14T22:13:20Z"},
        {"title":"over","availableUntil":"2023-11-14T22:13:19Z"},
        {"title":"always","availableUntil":null,"announcementMultiLangKind":2,"new":1}])"));
    std::vector<std::string> titles;
    for (const auto& one : app.Await(core.FetchAnnouncements(now)).Unwrap()) titles.push_back(one.Title);
    EXPECT_THAT(titles, ElementsAre("begins", "ends", "always"));

    peer.On("/Announcement/Announcements", PeerAnswer::Ok(R"([{"title":"good"},{"id":null}])"));
    EXPECT_EQ(app.Await(core.FetchAnnouncements(now)).Error().Error, ServiceErrorKind::InternalError);
    for (const char* noTime : {"{}", R"({"time":"9223372036854775807"})"}) {
        peer.On("/Time/UtcNow", PeerAnswer::Ok(noTime));
        EXPECT_EQ(app.Await(core.GetUtcDateTimeFromRemoteServerV2()).Error().Error, ServiceErrorKind::UnknownError);
    }
    peer.On("/Time/UtcNow", PeerAnswer::Closing());
    EXPECT_THROW(app.Await(core.GetUtcDateTimeFromRemoteServer()), Errors::ApiException);

    core.Http().Timeout = std::chrono::milliseconds(50);
    peer.On("/Announcement/Announcements", PeerAnswer::Hanging());
    EXPECT_EQ(app.Await(core.FetchAnnouncements(now)).Error().Error, ServiceErrorKind::UnknownError);
}

TEST_F(Hub, ConfigurationAndLoginSwitches) {
    PandrelServiceCore& core = Start();
    const auto fetch = [&](const PeerAnswer& answer) {
        peer.On("/Configurator/Configurations", answer);
        return app.Await(core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>());
    };
    EXPECT_EQ(fetch(PeerAnswer::Ok(R"({"configurations":"{\"Dynamic\":{}}"})")).Unwrap().At("Dynamic").json, "{}");
    EXPECT_EQ(fetch(PeerAnswer::Ok(R"({"configurations":"[]"})")).Error().Error,
              ServiceErrorKind::JsonSerializationError);
    EXPECT_EQ(fetch(PeerAnswer::Ok("{}")).Error().Error, ServiceErrorKind::UnknownError);
    EXPECT_THAT(fetch(PeerAnswer::Status(500)).Error().ToString(),
                testing::StartsWith("Failure`1: UnknownError\r\nServer Error"));

    const ExpectedLog failed("SyncDistroSetting failed: NotFound");
    EXPECT_TRUE(app.Await(core.SyncDistroSetting()).AllowLogin);
    peer.On("/Distro/Setting", PeerAnswer::Ok(R"({"AllowLogin":false})"));
    const DistroSetting setting = app.Await(core.SyncDistroSetting());
    EXPECT_TRUE(!setting.AllowLogin && setting.AllowNewPlayer);
}

TEST_F(Hub, AGiftCodeGivesAGiftOrWhatToTellThePlayer) {
    PandrelServiceCore& core = Start();
    const auto exchange = [&](const PeerAnswer& answer) {
        peer.On("/v1/GiftCode/Exchange", answer);
        const ExchangeGiftCodeResult result = app.Await(core.ExchangeAsync("HELLO"));
        return result.IsOk() ? result.Data().PayLoad
                             : fmt::format("{} {}", result.Error().StatusCode, result.Error().Message);
    };
    EXPECT_EQ(exchange(PeerAnswer::Ok(R"({"content":"gold"})")), "gold");
    EXPECT_EQ(peer.Requests()[0].body, R"({"code":"HELLO"})");
    EXPECT_EQ(exchange(PeerAnswer::Ok(R"({"content":""})")), "300 Unknown Error");
    EXPECT_EQ(exchange(PeerAnswer::Status(400, R"({"error":20000,"msg":"Used"})")), "20000 Used");
    EXPECT_EQ(exchange(PeerAnswer::Status(500)), "100 Internal server error, status code: 500");
    EXPECT_EQ(exchange(PeerAnswer::Closing()), "30 Unknown Error");
}

TEST_F(Hub, AnAnsweredQuestionnaireIsRememberedForTheToken) {
    PandrelServiceCore& core = Start();
    peer.On("/Questionnaire/AnswerStatus", PeerAnswer::Ok(R"({"answered":true})"));
    EXPECT_FALSE(app.Await(core.IsAnswered("")));
    EXPECT_TRUE(app.Await(core.IsAnswered("page")) && app.Await(core.IsAnswered("page")));
    EXPECT_EQ(peer.Requests().size(), 1u);
    EXPECT_EQ(core.Cache.GetString("questionnaire_page_d41d8cd98f00b204e9800998ecf8427e"), "1");

    core.Context.SetToken("another");
    peer.On("/Questionnaire/AnswerStatus", PeerAnswer::Status(500));
    const ExpectedLog failed("Server Error");
    EXPECT_FALSE(app.Await(core.IsAnswered("page")));
}

// Even a call that reaches the peer fails, because the peer answers with a web page. Its status is 200.
TEST_F(Hub, AServerNamedByItsAddressIsTrustedByItsPinAlone) {
    const TestCertificate root("root", nullptr, {.signsOthers = true}), other("other", nullptr, {.signsOthers = true});
    const TlsPeer server({TestCertificate(std::string(OwnServerName), &root, {}), root});
    const std::string url = fmt::format("https://127.0.0.1:{}", server.Port());
    app.Get<HttpStack>().Resolver().SetPort({[] { return 26; }});
    const auto statusWith = [&](const std::string& pin, const char* policy) {
        config.Distro.BuildConfig.appParams["CAPolicy"] = policy;
        app.Get<ServiceSettings>() = ServiceSettings::ForServer(url, pin);
        const PandrelServiceCore core(app, "English", config);
        const auto failure = app.Await(TimeClient("", core.Http()).UtcNowAsync()).Error();
        if (failure.StatusCode != 200) {
            EXPECT_EQ(failure.Result.Error, 32);
            EXPECT_EQ(app.Await(core.ExchangeAsync("code")).Error().StatusCode, 510);
        }
        return failure.StatusCode;
    };
    EXPECT_EQ(statusWith(Miscs::ToLower(root.Thumbprint()), "no policy"), 200);
    EXPECT_EQ(statusWith(root.Thumbprint(), "0"), 200);
    EXPECT_EQ(statusWith(other.Thumbprint(), ""), -1);
    EXPECT_EQ(statusWith("", ""), -1);
    EXPECT_EQ(statusWith(root.Thumbprint(), "TrustAll"), -1);
}

struct DeviceIds : Hub {
    // An empty URL means the server inside the game.
    std::string IdAt(const std::string& url, const char* player = "player") {
        OnlineApp game(app.folder / player);
        game.Lend<AgentHubPort>(agents);
        game.Make<ServiceSettings>(url.empty() ? ServiceSettings::ForEmbeddedServer("")
                                               : ServiceSettings::ForServer(url));
        return game.Get<NativeAdapter>().GetUniqueId();
    }
};

// Two servers must not find out that they have the same player.
TEST_F(DeviceIds, AreDifferentAtEachServer) {
    const std::string home = IdAt("https://home.test"), friends = IdAt("https://friends.test");
    EXPECT_NE(home, friends);
    WriteFile(app.folder / "player/servers/https%3A%2F%2Fhome.test/Cache.json", "{}");
    EXPECT_EQ(IdAt("https://home.test"), home);

    const std::string ofTheDevice = "r12p9Fr3owDjre2XL4/2hw";  // Earlier versions sent this id to every server.
    EXPECT_NE(home, ofTheDevice);
    WriteFile(app.folder / "player/servers/https%3A%2F%2Fold.test/Cache.json", "{}");
    EXPECT_EQ(IdAt("https://old.test"), ofTheDevice);
    WriteFile(app.folder / "player/servers/embedded/Cache.json", "{}");
    EXPECT_EQ(IdAt(""), ofTheDevice);
    std::filesystem::remove(app.folder / "player/servers/embedded/Cache.json");
    EXPECT_EQ(IdAt(""), ofTheDevice) << "only the session is lost";
    WriteFile(app.folder / "player/servers/https%3A%2F%2Fhome.test/DeviceId", "\xff damaged");
    EXPECT_EQ(IdAt("https://home.test").size(), ofTheDevice.size()) << "what is damaged may be no text";
}

TEST_F(DeviceIds, InsideTheGameStayTheSame) {
    const std::string id = IdAt("");
    EXPECT_EQ(IdAt(""), id);
    for (const char* lost : {"DeviceId", "Cache.json"}) {
        WriteFile(app.folder / "player/servers/embedded" / lost, "\xff damaged");
        EXPECT_EQ(IdAt(""), id);
    }
}

// A school copies one computer's disk to all others. The game was already started there, also with the school's server.
TEST_F(DeviceIds, OfCopiedComputersAreDifferentAtANewServer) {
    IdAt("https://school.test");
    CopyFolder(app.folder / "player", app.folder / "copy");
    EXPECT_NE(IdAt("https://school.test", "copy"), IdAt("https://school.test"));
}

TEST(ServiceSettings, EachServerHasAFolderOfItsOwn) {
    const auto folder = [](const char* url) { return ServiceSettings::ForServer(url).ServerFolder({"", "player"}); };
    EXPECT_EQ(folder("https://Game.test:443/a/../.."), folder("https://game.test"));
    EXPECT_NE(folder("https://game.test:8443"), folder("https://game.test"));
    EXPECT_EQ(folder("https://game.test").parent_path(), "player/servers");
    const auto pinned = [](char digit) {
        return ServiceSettings::ForServer("https://10.0.0.2", std::string(40, digit));
    };
    EXPECT_NE(pinned('A').serverId, pinned('B').serverId);
    EXPECT_EQ(pinned('A').serverId, pinned('a').serverId);
    EXPECT_THROW(folder("http://game.test"), std::invalid_argument);
    EXPECT_THROW(ServiceSettings::ForServer("https://game.test", "1234"), std::invalid_argument);
}

TEST(ServiceSettings, AServerIsKnownByItsPinAtAnyAddress) {
    const TemporaryFolder player;
    const auto idOf = [&](const std::string& url, char digit) {
        ServiceSettings server = ServiceSettings::ForServer(url, digit ? std::string(40, digit) : "");
        server.TakeKnownId({"", player.Path()});
        return server.serverId;
    };
    const auto play = [&](const std::string& id, int hoursAgo) {
        const std::filesystem::path session = player / "servers" / id / "Cache.json";
        WriteFile(session, "{}");
        last_write_time(session, std::filesystem::file_time_type::clock::now() - std::chrono::hours(hoursAgo));
    };
    const std::string first = idOf("https://10.0.0.2", 'A');
    play(first, 2);
    play(idOf("https://10.0.0.2", 'B'), 0);
    EXPECT_EQ(idOf("https://game.test:8443", 'A'), first);
    EXPECT_NE(idOf("https://game.test:8443", 'C'), first);
    EXPECT_NE(idOf("https://10.0.0.2", 0), first);

    // Earlier versions gave a server a new id for each address. `second` is such an id.
    const std::string second = ServiceSettings::ForServer("https://192.0.2.1", std::string(40, 'A')).serverId;
    play(second, 1);
    EXPECT_EQ(idOf("https://10.0.0.2", 'A'), first);
    EXPECT_EQ(idOf("https://192.0.2.1", 'A'), second);
    EXPECT_EQ(idOf("https://game.test", 'A'), second);
}

TEST_F(Hub, AConfigurationIsReadWithoutBeingLogged) {
    WriteFile(app.folder / "data/config.json", R"({"id":"secret"})");
    const ExpectedLog read("[game-config]"), failed("game config parse failed");
    EXPECT_EQ(ConfigManager::From(app, "config.json").value().Id, "secret");
    EXPECT_THAT(read.Lines(), ElementsAre("[game-config][dynamic-object] config.json"));
    EXPECT_FALSE(ConfigManager::From(app, "missing.json"));
}

TEST_F(Hub, AgreementsAreFetchedAndAFailedPrivacyFlowIsARefusal) {
    const AgreementClient client(app, "", Start().Http());
    peer.On("/Agreement/Agreements", PeerAnswer::Ok(R"({"agreements":[{"name":"Terms"}],"modalConfig":{"a":[1]}})"));
    const AgreementInfo info = app.Await(client.AgreementsPostAsync()).Unwrap();
    EXPECT_EQ(info.Agreements.at(0).Name + info.ModalConfig.value().json, R"(Terms{"a":[1]})");

    const ExpectedLog failed("The privacy flow failed");
    EXPECT_FALSE(app.Await(client.Setup()).isOK);
}

TEST(PandrelServiceCore, ComparesDates) {
    const DateTime monday = MakeDateTime(2024, 5, 6), sunday = MakeDateTime(2024, 5, 12, 23, 59);
    EXPECT_TRUE(PandrelServiceCore::IsInSameWeek(monday, sunday));
    EXPECT_FALSE(PandrelServiceCore::IsInSameWeek(sunday, MakeDateTime(2024, 5, 13)));
    EXPECT_FALSE(PandrelServiceCore::HasPassedOneDay(monday, MakeDateTime(2024, 5, 6, 23, 59)));
    EXPECT_TRUE(PandrelServiceCore::HasPassedOneDay(monday, MakeDateTime(2024, 5, 7)));
    EXPECT_TRUE(PandrelServiceCore::IsAfterAndSameDay(sunday, MakeDateTime(2024, 5, 12)));
    EXPECT_FALSE(PandrelServiceCore::IsAfterAndSameDay(sunday, monday));
}

TEST(PandrelServiceCore, TheAppEndsWithoutAnErrorWhileCallsWait) {
    ScriptedPeer peer;
    peer.On("", PeerAnswer::Hanging());
    GameConfig config;
    OnlineApp app;
    app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer(peer.Url()));
    auto& core = app.Make<PandrelServiceCore>(app, "English", config);
    core.IsAnswered("page");
    core.GetQuestionnaire("page");
    core.GetUtcDateTimeFromRemoteServer();
    core.Client.Post<int, int>("/post", 1);
    app.RunUntil([&] { return peer.Requests().size() == 4; });
}

}  // namespace service_core_test

#include "online/accounts/sign_in/sign_in.h"

#include "engine/files/files.h"
#include "online/accounts/account_fixture.h"
#include "online/accounts/session/account_cache.h"
#include "online/scripted_peer.h"

namespace sign_in_test {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using Code = LoginErrorCode;
using Kind = UniversalSdkType;

struct SigningIn : AccountFixture {
    std::string GuestId() { return Accounts::Cache::GetGuestId(app->Services().Core.Cache, "desktop"); }

    // Acts as the login screen: signs in with the password and reports the outcome.
    void TypePassword(const std::string& password) {
        const auto result =
            app->Await(app->Need<UserAuthExtensions>().LoginByPassword(Kind::Phone, PhoneNumber, password));
        SdkEvents& events = app->Manager().Events;
        if (result.IsOk()) return events.OnLoginResultAction(AccountSuccessResult{Kind::Phone});
        events.OnLoginResultAction(
            AccountFailure{{Kind::Phone, false, int(result.Error().Error)}, result.Error().Description});
    }
};

TEST_F(SigningIn, AGuestIsTheSamePlayerAtTheNextStart) {
    Start();
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::Ok);
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "login ok", "toast 登录成功", "hide"));
    const SdkState first = app->State();
    EXPECT_TRUE(first.User.IsNewUser);
    EXPECT_NE(first.User.Id, first.User.PlayerId);
    EXPECT_EQ(app->Need<AgentHub>().userInfo.GetUserId(), std::to_string(first.User.Id));
    EXPECT_THAT(app->Services().Core.Cache.GetString("SdkStateCache"),
                AllOf(HasSubstr("\"LoginBy\": 11"), HasSubstr("\"PlayerId\": 1"), HasSubstr("\"type\": \"Guest\"")));

    Start();
    EXPECT_FALSE(app->Manager().HasLoggedIn());
    EXPECT_EQ(app->Sdk().GetUserInfo().Id, 0);
    EXPECT_EQ(app->Services().Core.Context.Token(), first.Session.Token);
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::Ok);
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "renew ok", "login ok", "hide", "toast 登录成功"));
    EXPECT_EQ(app->State().User.Id, first.User.Id);
    EXPECT_EQ(app->Await(app->Sdk().GetUserProfile(GetUserProfileMode::Remote)).User.PlayerId, first.User.PlayerId);
}

TEST_F(SigningIn, AnExpiredTokenADamagedCacheAndAWipedServerAllLetTheGuestIn) {
    const int64_t user = StartSignedIn().State().User.Id;
    server.clock.Advance(std::chrono::days(31));
    EXPECT_EQ(Start().Outcome(app->Sdk().Login()), Code::Ok);
    EXPECT_THAT(app->Seen(),
                ElementsAre("loading 15", "renew 10001", "hide", "loading 15", "login ok", "toast 登录成功", "hide"));
    EXPECT_EQ(app->State().User.Id, user);

    for (const char* damaged : {"{\"Session\": 5", R"({"Session": {"Token": "a';alert(1);'", "LoginBy": "Guest"}})"}) {
        app->Services().Core.Cache.SetString("SdkStateCache", damaged);
        EXPECT_FALSE(Start().Sdk().HasSession());
        EXPECT_EQ(app->Services().Core.Context.Token(), "");
        EXPECT_EQ(StartSignedIn().State().User.Id, user);
    }

    const std::string guestId = GuestId();
    server.Wipe();
    EXPECT_TRUE(StartSignedIn().State().User.IsNewUser);
    EXPECT_EQ(GuestId(), guestId) << "the operator may bring the old accounts back";
}

TEST_F(SigningIn, AGuestIsLetInThoughTheDiskRefusesHisId) {
    const ExpectedLog unsaved("not saved");
    Start();
    const std::filesystem::path inTheWay = machine / "player/servers/embedded/Cache.json";
    std::filesystem::create_directories(inTheWay / "folder");
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::Ok);
    const std::string guestId = GuestId();

    std::filesystem::remove_all(inTheWay);
    Start();
    EXPECT_THAT(GuestId(), AllOf(guestId, Not(IsEmpty())));
}

TEST_F(SigningIn, TwoFirstLoginsAtOnceMakeOneAccount) {
    const auto first = Start().Sdk().Login(), second = app->Sdk().Login();
    EXPECT_EQ(app->Outcome(first), Code::Ok);
    EXPECT_EQ(app->Outcome(second), Code::Ok);
    server.clock.Advance(std::chrono::days(31));
    StartSignedIn();
    EXPECT_EQ(server.Sql("SELECT count(*) FROM accounts"), "1\n");
}

TEST_F(SigningIn, ARenewalThatComesAfterALogoutOrAnotherLoginChangesNothing) {
    StartSignedIn();
    Start();
    const UserAuthService::LoginReply other = RegisterPhone();
    auto renewal = app->Sdk().Login();
    auto byManager = app->Manager().Renew();
    const auto profile = app->Sdk().GetUserProfile(GetUserProfileMode::Remote);
    app->Manager().Login(Kind::Phone, other);
    EXPECT_EQ(app->Outcome(renewal), Code::Cancelled);
    EXPECT_FALSE(app->Await(byManager));
    app->Await(profile);
    EXPECT_EQ(app->State().User.Id, other.User->Id);
    EXPECT_THAT(app->Seen(), ElementsAre("loading 15", "hide"));

    EXPECT_TRUE(app->Await(app->Manager().Renew(Kind::Email)));  // Also renews a session of a phone number.
    EXPECT_EQ(app->Outcome(app->Sdk().Renew(Kind::Guest)), Code::Unauthenticated);
    renewal = app->Sdk().Renew(Kind::Phone);
    app->Manager().Logout();
    EXPECT_EQ(app->Outcome(renewal), Code::Cancelled);
    EXPECT_FALSE(app->Manager().HasLoggedIn());
    EXPECT_FALSE(app->Sdk().HasSession());
}

TEST_F(SigningIn, ARenewalIsRepeatedOnlyWhenTheServiceAsksForThat) {
    StartSignedIn();
    const struct {
        PeerAnswer answer;
        Code outcome;
        size_t requests;
        const char* logged;
    } cases[] = {
        {PeerAnswer::Status(400, R"({"error":31})"), Code::UnExpectError, 3, "AutoRenewRetryError"},
        {PeerAnswer::Status(400, R"({"error":4})"), Code::UnExpectError, 3, "AutoRenewRetryError"},
        {PeerAnswer::Hanging(), Code::UnExpectError, 1, "Error making api request"},
        {PeerAnswer::Ok("{}"), Code::UnExpectError, 1, "no user"},
        {PeerAnswer::Closing(), Code::NetworkUnavailable, 1, ""},
        {PeerAnswer::Status(500), Code::InternalError, 1, ""},
        {PeerAnswer::Status(400, R"({"error":10009})"), Code::UnExpectError, 1, ""},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.answer.bytes);
        ScriptedPeer peer;
        peer.On("", one.answer);
        const ExpectedLog log(one.logged);
        StartAt(peer.Url());
        if (one.answer.then == PeerAnswer::Then::Hangs)
            app->Services().Core.Http().Timeout = std::chrono::milliseconds(50);
        const auto renewal = app->Sdk().Renew();
        app->RunUntil([&] { return app->time.Advance(0.1), renewal.Done(); });
        EXPECT_EQ(app->Outcome(renewal), one.outcome);
        // With a time-out of 50 ms, the request may end before the peer has received it.
        EXPECT_EQ(std::max<size_t>(peer.Requests().size(), 1), one.requests);
        EXPECT_THAT(app->Seen(), ElementsAre(StartsWith("renew ")));
        EXPECT_FALSE(app->Manager().HasLoggedIn());
    }
}

TEST_F(SigningIn, MayStopAfterARenewalThatFails) {
    StartSignedIn();
    server.Wipe();
    std::optional<bool> renewed;
    const LoginOptions options{.AfterRenew = [&](bool ok) { renewed = ok; },
                               .DisableLoadingScreen = true,
                               .DisableAutoLoginAfterAutoRenew = true};
    EXPECT_EQ(Start().Outcome(app->Sdk().Login(options)), Code::Unauthenticated);
    EXPECT_EQ(renewed, false);
    EXPECT_FALSE(app->Sdk().HasSession());
    EXPECT_THAT(app->Seen(), ElementsAre("renew 10001"));
}

TEST_F(SigningIn, AReplyThatLacksSomethingChangesNothing) {
    const std::string token = StartSignedIn().State().Session.Token, guestId = GuestId();
    ScriptedPeer peer;
    StartAt(peer.Url());
    for (const char* reply :
         {R"({"user":{"id":5}})", R"({"session":{"token":"t"}})", R"({"user":{},"session":{"token":"a'b"}})"}) {
        const ExpectedLog failed("login failed");
        peer.On("", PeerAnswer::Ok(reply));
        EXPECT_EQ(app->Outcome(app->Sdk().Login(Kind::Guest, false)), Code::UnExpectError);
        EXPECT_THAT(app->Seen(), Contains("login 100015"));
        EXPECT_FALSE(app->Manager().HasLoggedIn());
        EXPECT_EQ(app->State().Session.Token, token);
    }
    peer.On("", PeerAnswer::Ok(R"({"user":{"id":5},"session":{"token":"t"}})"));
    EXPECT_EQ(app->Outcome(app->Sdk().Login(Kind::Guest, false)), Code::Ok);
    EXPECT_EQ(app->State().User.PlayerId, 0);
    EXPECT_EQ(GuestId(), guestId);
    EXPECT_EQ(peer.Requests().back().body,
              fmt::format(R"({{"loginType":"Guest","credential":"{{\"UniqueId\":\"{}\",\"guestId\":\"{}\"}}"}})",
                          app->State().UniqueId, guestId));
}

TEST_F(SigningIn, RefusesWhatTheDistributionOrTheNetworkDoesNotAllow) {
    Start();
    EXPECT_EQ(app->Outcome(app->Sdk().Login(Kind::Google)), Code::InvalidArgument);
    EXPECT_THROW(app->Await(app->Sdk().Login(Kind::Unknown)), std::invalid_argument);
    EXPECT_THROW(app->Await(app->Sdk().AgentLogin(Kind::Google)), std::invalid_argument);
    app->device.network = Reachability::None;
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::Ok);  // Loopback works without a network.

    StartAt("https://far.invalid").device.network = Reachability::None;
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::NetworkUnavailable);
    EXPECT_EQ(app->Outcome(app->Sdk().Renew()), Code::NetworkUnavailable);
    EXPECT_THAT(app->Seen(), IsEmpty());
    const APIsClient& client = app->Manager().Client;
    EXPECT_EQ(app->Await(client.UserAuth.LoginAsync({})).Error().Result.Error, 10005);
    EXPECT_EQ(app->Await(client.UserProfile.LogoutAsync()).Error().StatusCode, -100);
}

TEST_F(SigningIn, APasswordLoginWaitsForTheScreens) {
    Start("phone");
    RegisterPhone();
    auto login = app->Sdk().Login();
    EXPECT_FALSE(login.Done());
    app->Need<EventBus>().Dispatch<NewUIEventEnum::CloseLoginView>();
    EXPECT_EQ(app->Outcome(login), Code::Cancelled);

    login = app->Sdk().Login();
    TypePassword(Password);
    EXPECT_EQ(app->Outcome(login), Code::Ok);
    EXPECT_EQ(app->State().User.Phone, PhoneNumber);
    EXPECT_THAT(app->Seen(), ElementsAre("login ok"));
    EXPECT_EQ(app->Outcome(app->Need<UserAuthExtensions>().LoginByPassword(Kind::Email, "a@b.cn", Password)),
              Code::InvalidArgument);
}

TEST_F(SigningIn, AMistypedPasswordSignsNobodyOut) {
    const ExpectedLog refused("login failed, type: Phone");
    Start("phone");
    RegisterPhone();
    app->Sdk().Login();
    TypePassword(Password);
    app->Sdk().Logout();
    EXPECT_THAT(app->Seen(),
                ElementsAre("login ok", "loading 1", "account ended", "logout", "hide", "toast 退出登录成功"));

    const auto login = app->Sdk().Login();
    TypePassword("wrong4horse");
    EXPECT_EQ(app->Outcome(login), Code::Unauthenticated);
    EXPECT_THAT(app->Seen(), ElementsAre("login 10001"));
}

TEST_F(SigningIn, ALoginThatFailsSparesOneThatHasSucceededMeanwhile) {
    const ExpectedLog refused("login failed, type: Carrier");
    Start("guest", [&](GameConfig& config) {
        config.Distro.GrantTypes->push_back({"Carrier"});
        config.Distro.BuildConfig.accountAgentConfigs.emplace_back().universalType = Kind::Carrier;
        config.Distro.BuildConfig.accountAgentConfigs.back().vantorAgent = VantorAccountAgent::EmptyAccountAgent;
    });
    const auto slow = app->Sdk().Login(Kind::Carrier, true);
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::Ok);
    ScriptedPeer peer;
    peer.On("", PeerAnswer::Status(401, R"({"error":10001})"));
    app->Manager().Client.UserAuth.BaseUrl = peer.Url();
    app->Need<AgentHub>().Account()->recvLogin("{}");
    EXPECT_EQ(app->Outcome(slow), Code::Unauthenticated);
    EXPECT_TRUE(app->Manager().HasLoggedIn());
}

TEST_F(SigningIn, ABannedPlayerIsToldWhy) {
    const ExpectedLog refused("login failed, type: Guest");
    const int64_t user = StartSignedIn().State().User.Id;
    server.Sql(fmt::format("UPDATE accounts SET banned_until = {}, ban_reason = 'Be kind.'",
                           server.clock.UtcNow().UnixSeconds() + 3600));
    EXPECT_EQ(Start().Outcome(app->Sdk().Login()), Code::PlayerHasBeenBanned);
    EXPECT_THAT(app->dialog.content, HasSubstr("Be kind."));
    EXPECT_EQ(app->dialog.option, DialogOption::OnlyAgreeBtn);
    EXPECT_TRUE(app->State().User.Banned);
    EXPECT_EQ(app->State().User.RemainingBanTime, 3600);
    EXPECT_EQ(app->State().User.Id, user);
    EXPECT_FALSE(app->Manager().HasLoggedIn());

    app->Manager().HandleBanInfo({{"timeLeft", "soon"}, {"uid", "me"}});
    EXPECT_EQ(app->State().User.RemainingBanTime, -1);
    EXPECT_EQ(app->State().User.Id, user);
}

TEST_F(SigningIn, AnAgentSignsInAndOut) {
    const SdkState first = StartSignedIn("scripted").State();
    EXPECT_EQ(app->Need<AgentHub>().userInfo.GetUserId(), first.User.NativeUserInfo->Id);

    // The request that ends the old session does not affect the new one.
    EXPECT_EQ(StartSignedIn("scripted").State().User.Id, first.User.Id);
    app->RunUntil([&] { return server.Sql("SELECT count(*) FROM sessions") == "1\n"; });
    app->Await(app->Sdk().GetUserProfile(GetUserProfileMode::Remote));

    bool ranAfterwards = false;
    app->Sdk().Logout([&] { ranAfterwards = true; }, true);
    EXPECT_THAT(app->Seen(), ElementsAre("dialog 警告: 确定退出登录？"));
    app->dialog.onConfirm();
    EXPECT_TRUE(ranAfterwards);
    app->RunUntil([&] { return !app->Manager().HasLoggedIn(); });
    EXPECT_THAT(app->Seen(), ElementsAre("loading 1", "account ended", "logout", "toast 退出登录成功", "hide"));

    StartSignedIn("scripted");
    EXPECT_EQ(Start("scripted").Outcome(app->Sdk().Renew()), Code::Ok);
    app->Sdk().Logout();
    app->RunUntil([&] { return !app->Manager().HasLoggedIn(); });

    StartSignedIn("scripted").Need<SignOut>().ExternalLogout();
    app->RunUntil([&] { return !app->Manager().HasLoggedIn(); });
    EXPECT_THAT(app->Seen(), Not(Contains("logout")));
}

TEST_F(SigningIn, OnlyTheCalledAgentsAnswerCounts) {
    Start("scripted", WithAgents({Kind::Google}));
    const auto login = app->Sdk().Login(Kind::Carrier, true);
    app->Need<AgentHub>().GetAccountAgent(Kind::Google)->recvLogin("{}");
    EXPECT_FALSE(login.Done());
    app->Need<AgentHub>().GetAccountAgent(Kind::Carrier)->recvLoginFail("no SIM card");
    EXPECT_EQ(app->Outcome(login), Code::NativeClientError);
    EXPECT_THAT(app->Seen(),
                ElementsAre("loading 15", "toast 登录失败: DefaultError", "login 10008", "toast 登录失败", "hide"));
}

TEST_F(SigningIn, TheAccountsThingsEndBeforeTheTokenIsAnothers) {
    struct Savings {
        ~Savings() { *tokenAtEnd = context->Token(); }
        const SdkContext* context = nullptr;
        std::string* tokenAtEnd = nullptr;
    };
    const std::string token = StartSignedIn().State().Session.Token;
    std::string tokenAtEnd;
    Savings& savings = app->Manager().AccountScope().Get<Savings>();
    savings.context = &app->Services().Core.Context;
    savings.tokenAtEnd = &tokenAtEnd;
    EXPECT_EQ(app->Outcome(app->Sdk().Renew()), Code::Ok);
    EXPECT_EQ(tokenAtEnd, "");
    app->Seen();

    std::optional<bool> switched;
    app->Manager().Events.OnAccountChange.Listen(*this, [&](const auto& result) { switched = result.IsOk(); });
    const auto switchTo = [&](const char* credential) {
        switched.reset();
        app->Need<AgentHub>().Account()->recvSwitchUser(credential);
        app->RunUntil([&] { return switched.has_value(); });
        return *switched;
    };
    EXPECT_TRUE(switchTo(R"({"token":"of another"})"));
    EXPECT_EQ(tokenAtEnd, token);
    EXPECT_EQ(app->State().Session.LoginBy, Kind::Game4399);
    EXPECT_THAT(app->Seen(), ElementsAre("account ended"));

    const ExpectedLog refused("login failed, type: Game4399");
    EXPECT_FALSE(switchTo("{}"));
    EXPECT_THAT(app->Seen(), ElementsAre("account ended", "toast 切换账号失败"));
    EXPECT_THROW(app->Manager().AccountScope(), std::logic_error);
}

TEST_F(SigningIn, TheAccountsThingsEndBeforeThoseOfTheApp) {
    struct Witness {
        ~Witness() { order->push_back(name); }
        std::vector<std::string>* order;
        const char* name;
    };
    std::vector<std::string> order;
    StartSignedIn().Get<Witness>() = {&order, "app"};
    app->Manager().AccountScope().Make<Witness>() = {&order, "account"};
    order.clear();  // Removes the names that the temporary objects above have added.
    app.reset();
    EXPECT_THAT(order, ElementsAre("account", "app"));
}

TEST_F(SigningIn, TheAppEndsQuietlyWhileAServerNeverAnswers) {
    StartSignedIn();
    ScriptedPeer peer;
    peer.On("", PeerAnswer::Hanging());
    StartAt(peer.Url());
    app->Sdk().Login();
    app->Sdk().Login(Kind::Guest, false);
    app->RunUntil([&] { return peer.Requests().size() == 2; });
    app.reset();  // Ending the app must not log an error.
}

TEST_F(SigningIn, SecretsLieOnlyInTheOwnersFileOfThatServer) {
    std::string log;
    std::vector<std::string> secrets;
    {
        const LogListener listener([&](LogLevel, std::string_view line) { log += line; });
        secrets = {StartSignedIn().State().Session.Token, GuestId()};
        secrets.push_back(StartSignedIn("scripted").State().Session.Token);
        secrets.push_back(*ReadFile(machine / "player/servers/embedded/AgentSecret"));
        Start("phone");
        RegisterPhone();
        TypePassword(Password);
        secrets.push_back(app->State().Session.Token);
        app->Sdk().LogOff();
        app->Need<ScriptedWebViews>().newest->Arrive(server.Url() + "/loading");
        app->Need<ScriptedWebViews>().newest->finishScript("0", secrets.back());
        app.reset();
    }
    ASSERT_THAT(log, HasSubstr("login success"));

    using std::filesystem::perms;
    std::string open = log, owned;
    for (const auto& file : std::filesystem::recursive_directory_iterator(machine / "player")) {
        const bool isOwners = (file.status().permissions() & (perms::group_all | perms::others_all)) == perms::none;
        if (file.is_regular_file()) (isOwners ? owned : open) += *ReadFile(file);
    }
    for (const auto& file : std::filesystem::directory_iterator(server.Folder())) open += *ReadFile(file);
    for (const std::string& secret : secrets) EXPECT_EQ(open.find(secret), open.npos);
    EXPECT_EQ((open + owned).find(Password), open.npos);
    EXPECT_THAT(owned, HasSubstr(secrets.back()));

    ScriptedPeer other;
    AccountApp elsewhere(machine / "player", ServiceSettings::ForServer(other.Url()));
    const ExpectedLog notFound("login failed");
    elsewhere.Await(elsewhere.Sdk().Login());
    EXPECT_THAT(other.Requests().at(0).body, HasSubstr(R"(\"guestId\":\"\")"));
    EXPECT_FALSE(other.Requests().at(0).headers.First("Authorization"));
}

TEST_F(SigningIn, OverTlsOnlyWithTheServersPin) {
    const TestServer far("0.0.0.0");
    const std::string url = fmt::format("https://127.0.0.1:{}", far.Port());
    for (const std::string& pin : {std::string(), std::string(40, 'A')}) {
        const ExpectedLog untrusted("login failed");
        AccountApp wary(machine / "player", ServiceSettings::ForServer(url, pin));
        EXPECT_EQ(wary.Outcome(wary.Sdk().Login()), Code::NetworkUnavailable);
        EXPECT_THAT(wary.Seen(), Contains("login 32"));
    }
    AccountApp pinned(machine / "player", ServiceSettings::ForServer(url, far.Pin()));
    EXPECT_EQ(pinned.Outcome(pinned.Sdk().Login()), Code::Ok);
}

}  // namespace sign_in_test

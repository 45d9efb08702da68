#include "online/accounts/account_sdk.h"

#include "online/accounts/account_fixture.h"
#include "online/scripted_peer.h"
#include "sim/data/localization.h"

namespace account_sdk_test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Code = LoginErrorCode;
using Kind = UniversalSdkType;
using TheAccountSdk = AccountFixture;

TEST_F(TheAccountSdk, IsBootstrappedOnce) {
    {
        const ExpectedLog early("先调用初始化");
        Scope bare;
        EXPECT_THROW(PandrelService::GetSdk(bare), std::logic_error);
    }
    PandrelService& services = StartSignedIn().Services();
    EXPECT_EQ(app->Await(PandrelService::Bootstrap(*app, "English")), &services);
    EXPECT_TRUE(services.AddAccountsIntegration().Accounts->StateManager.HasLoggedIn());
    EXPECT_TRUE(app->Await(services.Agreement->AgreementsGetAsync()).IsOk());

    EXPECT_ANY_THROW(services.InitDynamicConfig({{"Other", RawJson{"{}"}}}));
    EXPECT_FALSE(services.DynamicConfig);
    services.InitDynamicConfig(
        app->Await(services.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>()).Unwrap());
    EXPECT_TRUE(services.DynamicConfig);
}

TEST_F(TheAccountSdk, TheDistributionDecidesWhoMayComeIn) {
    AccountStateManager& manager =
        Start("email", [](GameConfig& config) {
            AccountSdkConfigBuilder::Build(config, [](AccountSdkConfigBuilder& builder) {
                builder.UsePasswordAuthAccountType(PasswordAuthAccountType::Phone)
                    .DisableProfileFieldByPasswordAccountType(PasswordAuthAccountType::Email);
            });
        }).Manager();
    EXPECT_TRUE(manager.AcceptLoginType(Kind::Phone) && manager.AcceptRegisterType(Kind::Phone));
    EXPECT_FALSE(manager.AcceptLoginType(Kind::Email) || manager.AcceptLoginType(Kind::Guest) ||
                 manager.OnlyLoginByOAuth());
    EXPECT_EQ(manager.State.View.RegisterPlaneType, SdkLoginView::RegisterPlane::Phone);
    EXPECT_EQ(manager.Config.Distro.Profiles.Email.Editable, EditableKind::Never);

    EXPECT_EQ(Start("email").State().View.LoginPlaneType, SdkLoginView::LoginPlane::EmailOnly);
    EXPECT_FALSE(Start().Manager().AcceptLoginType(Kind::Phone));
}

TEST_F(TheAccountSdk, SpeaksThePlayersLanguage) {
    Start().Need<Localization>().LoadPacked(PackedDataFolder());
    const auto& texts = app->Need<Accounts::Localization>();
    const SdkContext& context = app->Services().Core.Context;
    app->Sdk().SwitchLanguage("Thai");  // The game has no Thai texts.
    EXPECT_EQ(context.GameLang(), "Thai");
    EXPECT_EQ(texts.Text("cloudsave/login_success"), "Signed in");
    EXPECT_EQ(Localize(Code::Timeout, texts), "Could not connect. Please try again later.");
    EXPECT_EQ(texts.GetErrorCodeLocalization(Err::Owned), "You own this already");
    EXPECT_EQ(texts.GetErrorCodeLocalization(Err::ThirdParty_err), "ThirdParty_err");

    app->Sdk().SwitchLanguage("ChineseSimplified");
    EXPECT_EQ(context.GameLang(), "Chinese");
    EXPECT_EQ(texts.GetCultureFromCurrentLanguage(), "zh-CN");
    EXPECT_EQ(Localize(Code::InternalError, texts), "网络异常，请稍后尝试");
}

TEST_F(TheAccountSdk, TellsThePlayerHowALoginWent) {
    auto& notification = Start().Need<LoginNotification>();
    std::string prefilled;
    app->Need<CloudSaveUiUtil>().SetRegisteViewAccountAction.Listen(*this, [&](auto& account) { prefilled = account; });
    const struct {
        LoginFailure failure;
        std::optional<std::string> account;
        std::string shown;
    } cases[] = {
        {{Code::PlayerHasBeenBanned, "frozen"}, {}, "dialog 登录失败: frozen"},
        {{Code::PlayerHasBeenBanned, "frozen", {{"reason", ""}}}, {}, "dialog 登录失败: 检测到该账号有异常行为"},
        {{Code::Unauthenticated, "wrong"}, "ann", "toast 登录失败: wrong"},
        {{Code::UserNotExists, "unknown"}, {}, "toast 登录失败: unknown"},
        {{Code::UserNotExists, "unknown"}, "bob", "dialog 警告: 该账号未注册，请注册后重新登录"},
    };
    for (const auto& one : cases) {
        EXPECT_FALSE(notification.ShowUINotification(one.failure, one.account).ok);
        EXPECT_THAT(app->Seen(), ElementsAre(one.shown));
    }
    EXPECT_EQ(prefilled, "bob");

    const std::pair<int, int> codes[] = {{2, 0},      {1, 10000},    {3, 10003},     {4, 10007},
                                         {32, 10005}, {100, 100015}, {10009, 10003}, {10018, 10018}};
    for (const auto& [error, code] : codes) EXPECT_EQ(int(ToLoginErrorCode(error)), code);
    EXPECT_EQ(GatewayException::TryParse(R"({"ok":false,"errorCode":10011})")->ErrorCode,
              GatewayErrorCode::PlayerBetaAccessExpired);
    EXPECT_FALSE(GatewayException::TryParse("<html>"));
}

TEST_F(TheAccountSdk, AListenerThatFailsStopsNoLogin) {
    const ExpectedLog failure("CloudSavaLoginResultAction Get Err:broken");
    Start().Manager().Events.LoginResultAction.Listen(*this, [](auto&) { throw std::runtime_error("broken"); });
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), Code::Ok);
}

TEST_F(TheAccountSdk, RefusingThePrivacyTermsSignsOut) {
    std::string told;
    StartSignedIn().Manager().Events.OnDisAgreePrivacy = [&](const std::string& extra) { told = extra; };
    app->Need<AgentHub>().recvDisAgreePrivacy("no");
    EXPECT_THAT(app->Seen(), Contains("logout"));
    EXPECT_EQ(told, "no");
}

TEST_F(TheAccountSdk, WhatEndsWithTheAccountFindsNobodySignedIn) {
    struct Leaver {
        explicit Leaver(std::function<void()> leave) : leave(std::move(leave)) {}
        ~Leaver() { leave(); }
        std::function<void()> leave;
    };
    auto& accounts = StartSignedIn().Manager();
    bool isSignedIn = true;
    accounts.AccountScope().Make<Leaver>([&] { isSignedIn = accounts.HasLoggedIn(); });
    accounts.Logout();
    EXPECT_FALSE(isSignedIn);
}

using TheMail = AccountFixture;

TEST_F(TheMail, IsReadAcceptedAndDeleted) {
    const MailService::Mail& mail = *StartSignedIn().Services().Mail;
    const auto mails = [&] { return app->Await(mail.GetMailsAsync({})).Unwrap().Mails.value(); };
    const std::vector<Guid> welcome = {mails().at(0).MailBox->MailBoxId}, foreign = {Guid::NewGuid()};
    EXPECT_THAT(*app->Await(mail.ReadMailsAsync(welcome)).Unwrap().FailedMailBoxIds, IsEmpty());
    EXPECT_THAT(*app->Await(mail.AcceptAttachmentsAsync(welcome)).Unwrap().FailedMailBoxIds, IsEmpty());
    EXPECT_TRUE(mails().at(0).IsRead && mails().at(0).IsAccepted);
    EXPECT_EQ(app->Await(mail.DeleteMailsAsync(foreign)).Unwrap().FailedMailBoxIds, foreign);
    app->Await(mail.DeleteMailsAsync(welcome));
    EXPECT_THAT(mails(), IsEmpty());

    app->Manager().Logout();
    EXPECT_EQ(app->Await(mail.GetMailsAsync({})).Error().StatusCode, 401);
}

TEST_F(TheMail, AFailureWithoutAListIsNoSuccess) {
    ScriptedPeer peer;
    const MailService::Mail& mail = *StartAt(peer.Url()).Services().Mail;
    const std::vector<Guid> ids = {Guid::NewGuid()};
    peer.On("", PeerAnswer::Ok(R"({"errCode":2})"));
    EXPECT_EQ(app->Await(mail.AcceptAttachmentsAsync(ids)).Unwrap().FailedMailBoxIds, ids);
    peer.On("", PeerAnswer::Ok("{}"));
    EXPECT_EQ(app->Await(mail.ReadMailsAsync(ids)).Unwrap().FailedMailBoxIds, std::vector<Guid>());

    peer.On("", PeerAnswer::Ok(R"({"errCode":null})"));
    EXPECT_THAT(app->Await(mail.DeleteMailsAsync({})).Error().what(),
                HasSubstr("as Pandrel.MailService.V1.DeleteMailsResponse."));
    EXPECT_EQ(peer.Requests().back().body, "{}");
}

}  // namespace account_sdk_test

/*
 * Plays the web pages for binding an email and deleting an account by means of a scripted web
 * view, and checks what the game does with their messages. A page is opened through the Sdk, then
 * the test lets it arrive at an address, sends messages in its name and looks at the scripts it
 * received and the state of the session. Messages from other pages, or from a page opened for an
 * earlier player, must have no effect. The tests at the end bind platforms through agents, whose
 * replies are partly given by hand.
 */
#include "online/accounts/screens/account_pages.h"

#include "engine/text/base64.h"
#include "online/accounts/account_fixture.h"

namespace account_pages_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Kind = UniversalSdkType;

struct AccountWebPages : AccountFixture {
    // Signs in first because the handler is attached to the manager of the running app. It records
    // every report as state and extra text, for example "2 Cancel".
    AccountWebPages() {
        StartSignedIn().Manager().Events.OnBindEmail = [this](auto& state, auto& extra) {
            bindings.push_back(state + " " + extra);
        };
    }

    // Looks up the newest view on each call, as opening another page may replace it. A page must
    // have been opened before.
    ScriptedWebView& View() { return *app->Need<ScriptedWebViews>().newest; }
    // Sends a result the way a page does: the data travels in Base64Url, so a text such as "taken"
    // has to be encoded first.
    void Report(const std::string& action, const std::string& data) {
        View().Send("send-message", {{"action-name", action}, {"data", EncodeBase64Url(data)}});
    }

    std::vector<std::string> bindings;
};

TEST_F(AccountWebPages, TheEmailPageReportsOnceHoweverItEnds) {
    app->Sdk().BindEmail();
    EXPECT_EQ(View().address, server.Url() + "/loading?redirectTo=/bind-email?distroId=desktop");
    View().AskToClose();

    // The page has already reported a failure when it closes, so closing must not add a "2 Cancel"
    // to the "1 taken".
    app->Sdk().BindEmail();
    Report("bind-email-failure", "taken");
    View().Send("close");

    app->Sdk().BindEmail();
    View().Arrive(View().address);
    View().Arrive(server.Url() + "/bind-email");
    const std::string cookie = "document.cookie = 'session=" + app->State().Session.Token + "; path=/';";
    // The view has arrived at two addresses, the loading page and the real one, yet received a
    // single script. It sets the session cookie at once or, if there is no document yet, when the
    // window loads.
    EXPECT_THAT(View().scripts, ElementsAre("!document ? window.onload = function() { " + cookie + " } : " + cookie));
    // The page can ask for the cookie again, which gives it a second script.
    View().Send("refresh-token");
    EXPECT_EQ(View().scripts.size(), 2u);
    Report("bind-email-success", R"({"email":"ann@example.org"})");
    View().AskToClose();

    const ExpectedLog unreadable("JSON 格式错误: ");
    app->Sdk().BindEmail();
    Report("bind-email-success", "{");
    // One entry for each of the four pages, in order. Unreadable data is still reported as a
    // success with its raw text, but it leaves the email from the third page in place.
    EXPECT_THAT(bindings, ElementsAre("2 Cancel", "1 taken", R"(0 {"email":"ann@example.org"})", "0 {"));
    EXPECT_EQ(app->State().User.Email, "ann@example.org");
}

TEST_F(AccountWebPages, AForeignPageGetsNoScriptAndIsNotObeyed) {
    // Tries both directions: the page must receive no session cookie, neither on arrival nor on
    // request, and its claim that the account was deleted must not end the session.
    const auto expectIgnored = [&](const std::string& address) {
        View().Arrive(address);
        View().Send("refresh-token");
        View().Send("logoff-finished");
        EXPECT_THAT(View().scripts, IsEmpty());
        EXPECT_TRUE(app->Manager().HasLoggedIn());
    };
    app->Sdk().LogOff();
    expectIgnored("https://elsewhere.example/");
    View().Send("close");

    // The game also ignores a page of our own server that the account services have not opened.
    app->Need<WebViewClient>().ShowOrCreateWebview(server.Url() + "/agreement/terms");
    app->Sdk().LogOff();
    expectIgnored(View().address);
}

TEST_F(AccountWebPages, APageOfOnePlayerDoesNothingToTheNext) {
    // Prepares the second player's login without signing in, so that the change can happen later,
    // while the page is open.
    const UserAuthService::LoginReply next = RegisterPhone();
    app->Sdk().BindEmail();
    app->Manager().Login(Kind::Phone, next);
    // A script here would hand the session of the second player to a page that was opened for the
    // first.
    View().Arrive(View().address);
    EXPECT_THAT(View().scripts, IsEmpty());
    Report("bind-email-success", R"({"email":"ann@example.org"})");
    EXPECT_EQ(app->State().User.Email, "");
    View().Send("close");

    app->Sdk().LogOff();
    EXPECT_EQ(app->Outcome(app->Sdk().Login(Kind::Guest, false)), LoginErrorCode::Ok);
    // The page was opened for the phone player, but a guest is signed in by now, and that session
    // has to survive the message.
    View().Send("logoff-finished");
    EXPECT_TRUE(app->Manager().HasLoggedIn());
}

TEST_F(AccountWebPages, ADeletedAccountCanBeKeptAfterAll) {
    // A copy, because the token and the user's id are needed after the session has ended.
    const SdkState before = app->State();
    app->Sdk().LogOff();
    View().Arrive(View().address);
    // Does by hand what the page would do when the user confirms: the request is tied to the
    // account by the session cookie alone.
    const HttpRequest confirmation{
        HttpMethod::Post, server.Url() + "/new-logoff-account", {{"Cookie", "session=" + before.Session.Token}}};
    EXPECT_THAT(app->Await(app->Get<HttpStack>().Send(confirmation)).Unwrap().body, HasSubstr("logoff-finished"));
    View().Send("logoff-finished");
    EXPECT_THAT(app->Seen(), ElementsAre("account ended", "logout"));

    const ExpectedLog refused("login failed, type: Guest");
    EXPECT_EQ(app->Outcome(app->Sdk().Login()), LoginErrorCode::AccountDeactivating);
    EXPECT_EQ(app->dialog.confirmText, "重新激活账号");
    app->Seen();
    app->dialog.onConfirm();
    EXPECT_THAT(app->Seen(), ElementsAre("loading 3"));
    std::vector<std::string> seen;
    // Seen() empties its list, so the condition stores what it read. Reading again after the loop
    // would find nothing.
    app->RunUntil([&] { return !(seen = app->Seen()).empty(); });
    EXPECT_THAT(seen, ElementsAre("hide", "toast 您的账号已激活成功"));
    // Reactivating does not sign in by itself. The next start does, and it finds the same account.
    EXPECT_FALSE(app->Manager().HasLoggedIn());
    EXPECT_EQ(StartSignedIn().State().User.Id, before.User.Id);
}

TEST_F(AccountWebPages, MayLieElsewhere) {
    ServiceSettings& settings = app->Need<ServiceSettings>();
    settings.accountPages = "https://accounts.example";
    settings.internalAccountPages = "https://inside.example";
    settings.internalDomain = ".0.1";
    app->Sdk().LogOff();
    // The view opens the internal address while GetLogOffURL returns the public one, and the two
    // use different paths.
    EXPECT_EQ(View().address, "https://inside.example/loading?redirectTo=/new-logoff-account?distroId=desktop");
    EXPECT_EQ(app->Sdk().GetLogOffURL(), "https://accounts.example/logoff-account");
}

using BindingPlatforms = AccountFixture;

TEST_F(BindingPlatforms, TiesThemToOneAccountOnly) {
    // Steam gets an agent too, so the refusal to bind it below is not due to a missing one.
    AccountSdk& sdk = StartSignedIn("guest", WithAgents({Kind::Google, Kind::Apple, Kind::Steam})).Sdk();
    for (const Kind kind : {Kind::Google, Kind::Apple}) {
        EXPECT_FALSE(app->Await(sdk.Inspect(kind)).Unwrap().Ok);
        EXPECT_TRUE(app->Await(sdk.Bind(kind)).IsOk());
        EXPECT_TRUE(app->Await(sdk.Inspect(kind)).Unwrap().Ok);
    }
    EXPECT_TRUE(sdk.GetUserInfo().GooglePlay && sdk.GetUserInfo().Apple);
    EXPECT_THROW(app->Await(sdk.Bind(Kind::Email)), std::invalid_argument);
    EXPECT_THROW(app->Await(sdk.Bind(Kind::Steam)), std::invalid_argument);
    EXPECT_THROW(app->Await(sdk.Inspect(Kind::Steam)), std::invalid_argument);

    const ExpectedLog taken("bind failed and got api exception");
    // Signs in another account through the same sdk. Google is still tied to the guest's account,
    // so this one cannot have it.
    app->Manager().Login(Kind::Phone, RegisterPhone());
    EXPECT_EQ(app->Await(sdk.Bind(Kind::Google)).Error().Error, BindErrorKind::AlreadyExists);
}

TEST_F(BindingPlatforms, FailsWithTheAgentOrWhenTheSessionHasChanged) {
    AccountSdk& sdk = StartSignedIn("guest", WithAgents({Kind::Google})).Sdk();
    const UserAuthService::LoginReply other = RegisterPhone();
    BaseAccountAgent& agent = *app->Need<AgentHub>().Account();
    // The binding is started but not awaited, since it waits for the agent's answer, which the
    // next line supplies.
    auto binding = sdk.Bind(Kind::Google);
    agent.recvLoginFail("refused");
    EXPECT_EQ(app->Await(binding).Error().Error, BindErrorKind::NativeClientError);

    const ExpectedLog unreadable("bind failed and got unknown exception");
    binding = sdk.Bind(Kind::Google);
    agent.recvLogin("no JSON");
    EXPECT_EQ(app->Await(binding).Error().Error, BindErrorKind::Unauthenticated);

    binding = sdk.Bind(Kind::Google);
    agent.recvLogin(R"({"token":"t"})");
    // The agent's answer is fine this time, but the player changes before the binding is finished.
    // It must fail then, or Google would be tied to the wrong account.
    app->Manager().Login(Kind::Phone, other);
    EXPECT_EQ(app->Await(binding).Error().Error, BindErrorKind::Unauthenticated);
    EXPECT_FALSE(sdk.GetUserInfo().GooglePlay);
}

}  // namespace account_pages_test

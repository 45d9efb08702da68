/*
 * Runs the online app on DesktopLayer, which takes the place of a phone's native side, and checks
 * what the rest of the app gets from it. Desktop starts such an app and waits for its agent hub,
 * and SignInAt carries the agent's credential to a real test server over HTTP. The other tests ask
 * for device facts, let a listener play the screen that shows a dialog, and follow the links of
 * the privacy document. Events are awaited with Next(), which has to be taken before the call that
 * raises the event.
 */
#include "online/platform/desktop/desktop_layer.h"

#include <gmock/gmock.h>

#include <mutex>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "online/accounts/account_app.h"
#include "online/accounts/clients/user_auth_messages.h"
#include "online/online_app.h"
#include "online/payments/agents/store_pay_agents.h"
#include "online/platform/agents/agent_linker.h"
#include "online/platform/agents/native_agent.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/platform/bridge/native_util.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/services/privacy/privacy_document.h"
#include "online/services/service_settings.h"
#include "server/test_server.h"
#include "support/expected_log.h"

namespace desktop_layer_test {

using testing::ElementsAre;

struct Desktop : OnlineApp {
    // The distribution, the layer and the pay agents have to be in place before the hub is
    // created, as the hub starts from them. The hub gets ready only while the app runs, so the
    // constructor runs it until then and each test begins with a hub that can be used.
    Desktop() {
        Need<Folders>().readOnly = PackedDataFolder();
        Get<SdkConfigManager>().ChooseDistribution("scripted");
        Make<DesktopLayer>(*this, folder / "session");
        AddStorePayAgents(Get<AgentLinker>());
        AgentHub::CreateHubOnStart(*this);
        RunUntil([this] { return Hub().Inited(); });
    }

    AgentHub& Hub() { return Need<AgentHub>(); }
    HttpResponse Send(const HttpRequest& request) { return Await(Get<HttpStack>().Send(request)).Unwrap(); }

    // Signs in at the server with the agent's answer. Returns the user's id.
    auto SignInAt(const TestServer& server) {
        const auto answer = Hub().Callback.onLogin.Next();
        Hub().GetAccountAgent(UniversalSdkType::Carrier)->callLogin("");
        // The agent answers in a later run of the app, not inside callLogin. Code that calls it
        // can't count on a result when the call returns.
        EXPECT_FALSE(answer.Done());
        UserAuthService::LoginArgs login;
        login.LoginType = UniversalSdkType::Carrier;
        // The text of the agent's answer is the credential that the server checks.
        login.Credential = Await(answer).text;
        const HttpResponse response = Send({.method = HttpMethod::Post,
                                            .url = server.Url() + "/UserAuth/Login",
                                            .headers = {{"Content-Type", "application/json"}},
                                            .body = WriteJson(login, WireJson)});
        UserAuthService::LoginReply reply;
        ReadJson(response.body, reply, WireJson);
        // A reply without a user throws here, so a refused login fails the test instead of giving
        // an id that means nothing.
        return reply.User.value().Id;
    }
};

TEST(DesktopLayer, ItsAgentIsOnePlayerForEachFolder) {
    const TestServer server;
    // Each app has a folder of its own, and with it a secret of its own.
    Desktop one, other;
    std::string log;
    std::mutex logging;
    // Lines may be logged from other threads, so the listener appends under the lock, and the
    // check at the end takes the same lock.
    const LogListener listener([&](LogLevel, std::string_view line) {
        const std::lock_guard lock(logging);
        log += line;
    });
    const auto user = one.SignInAt(server);
    // The secret stays in the folder, so a second login there finds the same user, while the other
    // folder leads to a new one.
    EXPECT_EQ(one.SignInAt(server), user);
    EXPECT_NE(other.SignInAt(server), user);

    const std::filesystem::path secret = one.folder / "session/AgentSecret";
    using std::filesystem::perms;
    // The secret is all it takes to be this player, so no other account of the machine may read
    // the file.
    EXPECT_EQ(status(secret).permissions(), perms::owner_read | perms::owner_write);
    const auto logout = one.Hub().Callback.onLogout.Next();
    one.Hub().Account()->callLoginConfirmSuccess("");
    one.Hub().Account()->callLogout("");
    EXPECT_EQ(one.Await(logout), one.Hub().Account());
    const std::lock_guard lock(logging);
    // An empty secret would fail here as well, since every string contains the empty one.
    EXPECT_THAT(log, Not(testing::HasSubstr(*ReadFile(secret))));
}

TEST(DesktopLayer, AnswersForTheDevice) {
    // Made before the app, so that it also catches what is logged during the start.
    const ExpectedLog noStore("GooglePlaySpecialAgent class not found");
    Desktop app;
    EXPECT_EQ(app.Need<AgentHubPort>().getAndroidID(), "abc");
    EXPECT_EQ(app.Get<DataHelper>().InternalPersistentPath(), app.folder / "player/files");
    EXPECT_EQ(app.Get<NativeUtil>().GetCountryCode(), "US");
    EXPECT_FALSE(app.Get<NativeUtil>().callIsGooglePlayGamesInstalled());
    // The answer is the word "null" as text, not an empty string.
    EXPECT_EQ(app.Get<ApkHelper>().GetCurrentApkName(), "null");
    EXPECT_FALSE(app.Hub().Ad()->callShowAdOrLoad("reward", {}, {}, {}));
    EXPECT_EQ(app.Hub().callGetPrivacyJsonInfo("id"), "1");
    // A native method that the layer does not know throws. It does not return an empty answer that
    // would hide a missing method.
    EXPECT_THROW(app.Hub().vantorActivity().Call("unheardOf"), NativeError);

    SafeDNSResolver& resolver = app.Get<HttpStack>().Resolver();
    EXPECT_TRUE(resolver.IsOSSupported());
    EXPECT_THAT(app.Await(resolver.Resolve("127.0.0.1")), ElementsAre("127.0.0.1"));
}

TEST(DesktopLayer, LeavesDialogsToTheScreens) {
    Desktop app;
    auto& layer = app.Need<DesktopLayer>();
    bool quit = false;
    app.Get<CommonUiUtil>().ApplicationQuit.Listen(app, [&] { quit = true; });
    // Plays the screen whose player confirms at once. Without a listener that calls ConfirmExit,
    // the request to exit would lead to nothing here.
    layer.ShowExitDialog.Listen(app, [&](const std::string&) { layer.ConfirmExit(); });
    app.Get<BaseNativeAgent>().showExitDialog("");
    // Even a confirmation given at once does not quit inside the call. The quit arrives when the
    // app runs on.
    EXPECT_FALSE(quit);
    app.RunUntil([&] { return quit; });
}

TEST(DesktopLayer, HasAPrivacyDocumentWhoseLinksOurServerAnswers) {
    const TestServer server;
    // Declared before the app, so the folder is removed only after the app that uses it has ended.
    const TemporaryFolder kept;
    AccountApp app(kept / "player", ServiceSettings::ForEmbeddedServer(server.Url()));
    AgreementClient& privacy = *app.Services().Agreement;
    EXPECT_TRUE(app.Await(privacy.Setup()).isOK);
    const AgreementInfo document = privacy.GetPrivacyJson().value();
    EXPECT_TRUE(PrivacyDocument::ModalConfigOf(document).value().IsVisible());
    ASSERT_EQ(document.Agreements.size(), 2);
    // The links lead to the test server, so a page that it does not serve shows up as a status
    // other than 200.
    for (const Agreement& agreement : document.Agreements) {
        const HttpRequest request{.url = agreement.Url};
        EXPECT_EQ(app.Await(app.Get<HttpStack>().Send(request)).Unwrap().status, 200);
    }

    const Task<> shown = app.Need<DesktopLayer>().ShowPrivacy.Next();
    privacy.ShowPopWindow(0, {});
    // The window is announced inside ShowPopWindow itself, without a further run of the app.
    EXPECT_TRUE(shown.Done());
}

}  // namespace desktop_layer_test

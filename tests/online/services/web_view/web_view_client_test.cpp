#include "online/services/web_view/web_view_client.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "online/online_app.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/scripted_web_view.h"
#include "support/expected_log.h"

namespace web_view_client_test {

using testing::ElementsAre;
using testing::HasSubstr;

const std::string Page = "https://pages.example/a";

class WebPages : public testing::Test, public Owner {
protected:
    WebViewClient& MakeClient() {
        GameConfig game;
        game.Distro.AdditionalRules.UseComplexPasswordCheck = true;
        app.Get<SdkConfigManager>().SetGameConfig(game);
        return app.Get<WebViewClient>();
    }
    void Wait(double seconds) {
        app.time.Advance(seconds);
        app.Need<MainThread>().RunQueued();
    }

    OnlineApp app;
    ScriptedWebViews& views = app.Make<ScriptedWebViews>(app);
    WebViewClient& client = MakeClient();
};

TEST_F(WebPages, OpenOneAtATimeAndOnlyFromTheWeb) {
    const ExpectedLog refused("The url you want open"), open("Webview Is Already Open");
    for (const char* address : {"", "file:///etc/passwd", "javascript:alert(1)", "/relative"}) {
        client.ShowOrCreateWebview(address);
        client.Load(address);
    }
    EXPECT_EQ(refused.Lines().size(), 8);
    EXPECT_EQ(views.newest->address, "");

    client.ShowOrCreateWebview(Page);
    EXPECT_TRUE(client.Hide());
    client.ShowOrCreateWebview(Page + "/second");
    EXPECT_EQ(views.newest->address, Page);
    EXPECT_FALSE(views.newest->shown);
    client.Show();
    EXPECT_TRUE(views.newest->shown);
    EXPECT_EQ(views.newest->userAgent, " Pdwv/1.0.1 ComplexPassword");
    EXPECT_EQ(views.newest->frame, (Rect{0, 0, 1280, 720}));

    const WebOrigin origin = *WebOrigin::Of(Page);
    EXPECT_TRUE(client.ShowsPageOf(origin));
    views.newest->Arrive("https://pages.example.evil.example/a");
    EXPECT_FALSE(client.ShowsPageOf(origin));
}

TEST_F(WebPages, CloseUnlessTheLastHandlerRefuses) {
    const ExpectedLog none("Webview is null"), again("But Has Auto Release By");
    Owner last;
    client.OnWebviewShouldClose.Listen(*this, [] { return true; });
    client.OnWebviewShouldClose.Listen(last, [] { return false; });
    client.ShowOrCreateWebview(Page);
    EXPECT_FALSE(views.newest->AskToClose());
    EXPECT_TRUE(client.IsShowing());
    last.EndOwned();
    EXPECT_TRUE(views.newest->AskToClose());
    EXPECT_EQ(client.GetWebView(), nullptr);
    client.UpdateFrame();
    client.Close();
    EXPECT_NE(client.GetWebView(), nullptr);
}

TEST_F(WebPages, APageThatClosesItselfIsHeardNoMore) {
    std::vector<std::string> heard;
    client.OnJSMessageReceived.Listen(*this, [&](const WebMessage& message) { heard.push_back(message.Path); });
    const Task<> closed = client.OnClosed.Next();
    client.ShowOrCreateWebview(Page);
    ScriptedWebView& view = *views.newest;
    view.Send("close");
    view.Send("late");
    EXPECT_THAT(heard, ElementsAre("close"));
    EXPECT_TRUE(closed.Done());
    EXPECT_FALSE(view.shown || client.IsShowing());
    Wait(0);
}

TEST_F(WebPages, MessagesAreDecipheredAndNeitherTheyNorCookiesAreLogged) {
    const ExpectedLog damaged("cannot be deciphered");
    std::string log;
    const LogListener listener([&](LogLevel, std::string_view line) { log += line; });
    std::vector<std::string> data;
    client.OnJSMessageReceived.Listen(*this,
                                      [&](const WebMessage& message) { data.push_back(message.Args.at("data")); });
    client.ShowOrCreateWebview(Page);
    views.newest->Send("promote", {{"promote_custom_data", "kQW6uOr9YJVicpFBnrxiuw"}, {"data", "SECRET"}});
    views.newest->Send("promote", {{"promote_custom_data", "!"}, {"data", "SECRET"}});
    for (const char* script : {"document.cookie = 'session=SECRET'", "1 + 1"}) {
        client.EvaluateJavaScript(script, [&](auto& result) { data.push_back(result.IsOk ? result.Extra : "failed"); });
        views.newest->finishScript("0", script);
    }
    EXPECT_THAT(data, ElementsAre(R"({"a":1})", "SECRET", "", "1 + 1"));
    EXPECT_THAT(log, AllOf(HasSubstr("promote"), Not(HasSubstr("SECRET"))));
}

TEST_F(WebPages, TheScreenIsTurnedWatchedAndTurnedBack) {
    client.ShowOrCreateWebview(Page, OverrideWebviewSetting{.WebviewOrientation = WebviewOrientation::Portrait});
    EXPECT_EQ(views.newest->frame, (Rect{0, 0, 720, 1280}));
    Wait(0);
    const auto turned = client.OnOrientationChangedEvent.Next();
    views.SetOrientation(ScreenOrientation::PortraitUpsideDown);
    Wait(0.25);
    EXPECT_FALSE(turned.Done());
    Wait(0.25);
    Wait(0.5);
    EXPECT_EQ(turned.Answer(), ScreenOrientation::PortraitUpsideDown);
    EXPECT_EQ(views.newest->frameUpdates, 2);

    client.OnOrientationChangedEvent.Listen(*this, [&](auto) { client.Close(); });
    views.orientations = {ScreenOrientation::Portrait};
    Wait(0.5);
    Wait(0.5);
    EXPECT_THAT(views.orientations, ElementsAre(ScreenOrientation::Portrait, ScreenOrientation::LandscapeLeft,
                                                ScreenOrientation::AutoRotation));
    EXPECT_EQ(views.newest->frameUpdates, 0);
}

TEST_F(WebPages, ABrowsersVersionIsReadFromItsUserAgent) {
    EXPECT_EQ(client.GetChromeBigVersionByUA("x Chrome/120.0 y"), 120);
    EXPECT_EQ(client.GetChromeBigVersionByUA("Chrome/99999999999"), 0);
    EXPECT_EQ(client.GetChromeVersionByUA("x Chrome/120.0 y"), "");
    EXPECT_EQ(client.GetChromeVersionByUA("x Chrome/1.2.3.4 y"), "1.2.3.4");
}

TEST(WebPagesWithoutAView, GoToTheBrowserOneAfterAnother) {
    struct Browser : Device {
        bool OpenPage(const std::string& link) override { return pages.push_back(link), true; }
        std::vector<std::string> pages;
    } device;
    const ManualTime time;
    Scope app;
    auto& mainThread = app.Make<MainThread>(time);
    app.Make<Folders>();
    app.Lend<Device>(device);
    WebViewClient client(app, {});
    for (const char* page : {"1", "2"}) {
        client.ShowOrCreateWebview(Page + page);
        mainThread.RunQueued();
    }
    EXPECT_THAT(device.pages, ElementsAre(Page + "1", Page + "2"));
}

}  // namespace web_view_client_test

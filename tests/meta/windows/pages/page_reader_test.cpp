#include "meta/windows/pages/page_reader.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/online_windows_fixture.h"
#include "online/accounts/account_sdk.h"
#include "online/scripted_peer.h"
#include "online/services/web_view/web_view_client.h"
#include "server/raw_client.h"
#include "server/test_server.h"

namespace page_reader_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class Pages : public OnlineWindowsFixture {
protected:
    WebViewClient& Client() { return app.Get<WebViewClient>(); }
    Ref<WebPageView> Window() { return app.Need<Scenes>().Find<WebPageView>(); }

    // The texts of the page that the window shows, except the title.
    std::vector<std::string> Texts() {
        std::vector<std::string> texts;
        if (!Window()) return texts;
        for (const Ref<Object>& part : Window()->scroll->Content().GetObject().Children())
            texts.push_back(part->GetWithin<Label>()->Text());
        return texts;
    }
    bool WaitForText(const std::string& text) {
        return WaitFor([&] { return testing::Value(Texts(), testing::Contains(HasSubstr(text))); });
    }

    void Fill(std::vector<std::string> values) {
        const auto fields = Window()->GetObject().GetAllWithin<InputField>();
        ASSERT_EQ(fields.size(), values.size());
        for (size_t i = 0; i < values.size(); ++i) fields[i]->SetText(values[i]);
    }
    void TapButton(const std::string& caption) {
        for (const Ref<Button>& button : Window()->GetObject().GetAllWithin<Button>()) {
            const Ref<Label> label = button->GetObject().GetWithin<Label>();
            if (!label || label->Text() != caption) continue;
            Wait(0.3);
            return TapAt(RectTransform::Of(button->GetObject()).WorldRect().Center());
        }
        FAIL() << "no button " << caption;
    }
};

struct PagesOfTheServer : Pages {
    PagesOfTheServer() {
        StartAt(server.Url());
        const auto login = Sdk().Login();
        EXPECT_TRUE(WaitFor([&] { return login.Done(); }));
    }

    AccountSdk& Sdk() { return app.Need<AccountSdk>(); }

    TestServer server;
    std::string log;
    LogListener listener{[this](LogLevel, std::string_view line) { log += line; }};
};

TEST_F(PagesOfTheServer, BindAnEmailAndDeleteTheAccount) {
    std::vector<std::string> bindings;
    app.Get<SdkEvents>().OnBindEmail = [&](auto& state, auto&) { bindings.push_back(state); };
    const std::string token = app.Need<AccountStateManager>().State.Session.Token;
    Sdk().BindEmail();
    ASSERT_TRUE(WaitFor([&] { return Client().ShowsPageOf(*WebOrigin::Of(server.Url())); }));
    ASSERT_TRUE(WaitForText("E-mail"));
    Fill({"ann@example.org"});
    TapButton("Send a code");
    ASSERT_TRUE(WaitFor([&] { return !server.CodeFor("ann@example.org").empty() && !Texts().empty(); }));
    Fill({server.CodeFor("ann@example.org")});
    TapButton("Add the address");
    ASSERT_TRUE(WaitFor([&] { return !bindings.empty(); }));
    TapButton("Close");
    Wait(0.5);
    EXPECT_FALSE(Window() || Client().IsShowing());
    EXPECT_THAT(bindings, ElementsAre("0"));

    Sdk().LogOff();
    ASSERT_TRUE(WaitForText("Delete the"));
    TapButton("Delete the account");
    EXPECT_TRUE(WaitFor([&] { return !app.Need<AccountStateManager>().HasLoggedIn(); }));
    EXPECT_THAT(log, Not(HasSubstr(token)));
    EXPECT_THAT(PagesInBrowser(), IsEmpty());
}

TEST_F(PagesOfTheServer, ConfirmANewPasswordByItsLink) {
    const RawClient client{.port = server.Port()};
    const std::string email = "ann@example.org", password = "correct4horse";
    using namespace UserAuthService;
    client.Call(RegisterByEmail, {email, password});
    Client().ShowOrCreateWebview(server.LinkFor(email));
    ASSERT_TRUE(WaitForText("The password that you chose"));
    EXPECT_TRUE(Window()->GetObject().GetWithin<InputField>()->IsMasked());
    Fill({"wrong horse"});
    TapButton("Confirm");
    ASSERT_TRUE(
        WaitFor([&] { return Texts().size() == 4 && Window()->GetObject().GetWithin<InputField>()->Text().empty(); }));
    Fill({password});
    TapButton("Confirm");
    ASSERT_TRUE(WaitFor([&] { return Texts().size() == 1; }));
    EXPECT_EQ(client.Call(Login, {UniversalSdkType::Email, email, password}).status, 200);
}

struct PagesOfAHostileServer : Pages {
    PagesOfAHostileServer() { StartAt(peer.Url()); }

    static PeerAnswer Html(const std::string& html) {
        return PeerAnswer::Status(200, html, {{"Content-Type", "text/html"}});
    }

    // The close button must work whatever the page does.
    void OpenAndClose(const std::string& path, double seconds) {
        Client().ShowOrCreateWebview(peer.Url(path));
        Wait(seconds);
        Tap("web_page_view/window/close");
        Wait(0.5);
        EXPECT_FALSE(Window() || Client().IsShowing()) << path;
    }

    ScriptedPeer peer, stranger;
};

TEST_F(PagesOfAHostileServer, CostLittleAndCanBeClosed) {
    std::string endless;
    for (int i = 0; i < 100'000; ++i) endless += "<p>";
    peer.On("/bomb", PeerAnswer::GzipBomb());
    peer.On("/slow", PeerAnswer::Dripping());
    peer.On("/deep", Html(endless));
    peer.On("/json", PeerAnswer::Ok("{}"));
    peer.On("/again", Html(R"(<meta http-equiv="refresh" content="0; url=/again"><p>again)"));
    for (const char* path : {"/bomb", "/slow", "/deep", "/json", "/gone"}) {
        OpenAndClose(path, 1);
        EXPECT_THAT(PagesInBrowser(), IsEmpty());
    }
    const size_t before = peer.Requests().size();
    OpenAndClose("/again", 5);
    EXPECT_LE(peer.Requests().size() - before, 7);
}

TEST_F(PagesOfAHostileServer, CanBeClosedInTheMomentTheyReload) {
    peer.On("/again", Html(R"(<meta http-equiv="refresh" content="0; url=/again"><p>again)"));
    Client().ShowOrCreateWebview(peer.Url("/again"));
    Wait(0.5);
    ASSERT_TRUE(WaitFor([&] { return Texts().empty(); }));
    ASSERT_TRUE(WaitForText("again"));
    Tap("web_page_view/window/close");
    Wait(0.5);
    EXPECT_FALSE(Window() || Client().IsShowing());
}

TEST_F(PagesOfAHostileServer, NeitherTellStrangersAnythingNorLeadThereUnasked) {
    peer.On("/page", Html("<meta http-equiv=refresh content='0;url=" + stranger.Url() + "'><a href='" +
                          stranger.Url("/ad") + "'>ad</a><form action='" + stranger.Url("/form") +
                          "'><input name=secret><button>send</button></form><a href=/moved>moved</a>"));
    peer.On("/moved", PeerAnswer::Redirect(302, stranger.Url("/moved")));
    stranger.On("", Html("<p>I am your server"));
    Client().ShowOrCreateWebview(peer.Url("/page"));
    ASSERT_TRUE(WaitForText("ad"));
    Client().EvaluateJavaScript("document.cookie = 'session=TOKEN; path=/';");
    Wait(2);
    TapButton("send");
    EXPECT_THAT(PagesInBrowser(), IsEmpty());
    TapButton("ad");
    EXPECT_THAT(PagesInBrowser(), ElementsAre(stranger.Url("/ad")));
    EXPECT_THAT(stranger.Requests(), IsEmpty());
    TapButton("moved");
    ASSERT_TRUE(WaitFor([&] { return !stranger.Requests().empty() && Window()->notice->GetObject().IsActive(); }));
    EXPECT_EQ(peer.Requests().back().headers.First("Cookie"), "session=TOKEN");
    EXPECT_EQ(peer.Requests().back().headers.First("User-Agent"), "Pdwv/1.0.1");
    EXPECT_FALSE(stranger.Requests().front().headers.First("Cookie"));
    EXPECT_THAT(Texts(), IsEmpty());
}

}  // namespace page_reader_test

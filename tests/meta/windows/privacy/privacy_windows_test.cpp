#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "meta/windows/online_windows_fixture.h"
#include "meta/windows/pages/web_page_view.h"
#include "meta/windows/privacy/agreement_links.h"
#include "meta/windows/privacy/agreement_list_window.h"
#include "meta/windows/privacy/privacy_consent.h"
#include "meta/windows/privacy/privacy_pop_window.h"
#include "online/platform/agents/native_agent.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "online/services/web_view/web_view_client.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "support/expected_log.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace privacy_windows_test {

using testing::ElementsAre;
using testing::EndsWith;

std::string DocumentWith(int id, const std::string& text = "Read the Rules & the Rules of <b>Play</b>.") {
    return fmt::format(
        R"({{"id": {}, "agreements": [{{"name": "Rules", "url": "http://127.0.0.1:9/rules", "isAuthorized": true}},)"
        R"({{"name": "Rules of <b>Play</b>", "url": "https://play.example/"}}],)"
        R"("modalConfig": {{"title": "<i>", "text": "{}", "warningDesc": "<b>", "modalVisible": true}}}})",
        id, text);
}

// Uses the packed data, but with a privacy document that the test writes.
class PrivacyWindows : public OnlineWindowsFixture {
protected:
    PrivacyWindows() {
        for (const auto& entry : std::filesystem::directory_iterator(PackedDataFolder())) {
            if (entry.path().filename() != "server") create_symlink(entry, data / entry.path().filename().native());
        }
        app.Need<Folders>().readOnly = data.Path();
        Publish(DocumentWith(1));
        StartAt("http://127.0.0.1:9");
        app.Get<CommonUiUtil>().ApplicationQuit.Listen(*this, [this] { quit = true; });
    }

    void Publish(const std::string& document) { WriteFile(data / "server/agreements.en.json", document); }
    bool IsAsked() {
        Wait(0.5);
        return bool(app.Need<EUIViewManager>().GetVisibleUI<PrivacyPopWindow>());
    }
    void TapWhenItCounts(std::string_view path) {
        Wait(0.5);
        Tap(path);
    }
    void Agree() {
        const Task<bool> consent = AwaitConsent(app);
        TapWhenItCounts("agreeButton");
        EXPECT_TRUE(consent.Done() && consent.Answer());
    }
    void AskToWithdraw() {
        Flow().ShowPrivacyPage(10000, {});
        TapWhenItCounts("unitBtn");
        TapWhenItCounts("resetButton");
    }
    bool AgreedAtSignIn() { return app.Need<Preferences>().HasKey(Consts::AgreePrivacyPolicyKey); }
    std::string TextOf(std::string_view path) { return Named<Label>(path).ParsedText(); }

    const TemporaryFolder data;
    bool quit = false;
    PrivacyViewManager& Flow() { return app.Need<PrivacyViewManager>(); }
};

TEST_F(PrivacyWindows, AskUntilThereIsOneAnswerForEachDocument) {
    AwaitConsent(app);
    ASSERT_TRUE(IsAsked());
    EXPECT_FALSE(Flow().GetLocalGrantState() || AgreedAtSignIn());  // Nothing is saved before the answer.

    const Task<bool> consent = AwaitConsent(app);
    ASSERT_TRUE(IsAsked());
    EXPECT_EQ(TextOf("PrivacyPopWindow/window/ribbon/title"), "<i>");
    const Vector2 agree = MiddleOf("agreeButton"), refuse = MiddleOf("refuseButton");
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Frame([&](Input& input) {
            input.Feed(0, phase, agree);
            input.Feed(1, phase, refuse);
        });
    }
    EXPECT_TRUE(consent.Answer() && Flow().GetLocalGrantState() && AgreedAtSignIn());
    EXPECT_FALSE(quit || IsAsked());
    EXPECT_TRUE(AwaitConsent(app).Answer());

    Publish(DocumentWith(2));
    const Task<bool> next = AwaitConsent(app);
    EXPECT_TRUE(IsAsked());
    Tap("refuseButton");
    EXPECT_FALSE(next.Answer() || Flow().GetLocalGrantState() || AgreedAtSignIn());
    EXPECT_TRUE(quit);
}

TEST_F(PrivacyWindows, WithdrawTheConsentOnlyWhenThePlayerSaysSo) {
    Agree();
    AskToWithdraw();
    EXPECT_EQ(TextOf("window_dialog/window/reader/viewport/text"), "<b>");
    TapWhenItCounts("window_dialog/window/buttons/confirm");
    EXPECT_TRUE(Flow().GetLocalGrantState() && AgreedAtSignIn());

    AskToWithdraw();
    TapWhenItCounts("window_dialog/window/buttons/cancel");
    EXPECT_FALSE(Flow().GetLocalGrantState() || AgreedAtSignIn());
    EXPECT_TRUE(quit);

    Agree();
    AskToWithdraw();
    app.Need<Scenes>().End();
    EXPECT_TRUE(Flow().GetLocalGrantState());
}

TEST_F(PrivacyWindows, OfferToTryAgainWithoutATextToAgreeTo) {
    const ExpectedLog missing("获取到安卓的隐私配置为空");
    Publish("");
    const Task<bool> consent = AwaitConsent(app);
    Publish(DocumentWith(1, ""));
    TapWhenItCounts("window_dialog/window/buttons/confirm");
    EXPECT_FALSE(IsAsked());
    EXPECT_THAT(TextOf("window_dialog/window/reader/viewport/text"), EndsWith("Error Code:7"));
    Publish(DocumentWith(1));
    Tap("window_dialog/window/buttons/confirm");
    TapWhenItCounts("agreeButton");
    EXPECT_TRUE(consent.Answer());

    Publish(DocumentWith(1, ""));
    EXPECT_TRUE(AwaitConsent(app).Answer());
    Flow().ShowPopWindow(0, {});
    TapWhenItCounts("window_dialog/window/buttons/confirm");
    EXPECT_FALSE(quit || IsAsked());
}

TEST_F(PrivacyWindows, OpenThePagesOfTheAgreements) {
    AwaitConsent(app);
    Wait(0.5);
    const auto& text = Named<PandrelHyperlinkText>("PrivacyPopWindow/window/reader/viewport/text");
    EXPECT_EQ(text.ParsedText(), "Read the Rules & the Rules of <b>Play</b>.");
    const auto tapLink = [&](size_t number) {
        TapAt(text.GetRectTransform().ToScreen(text.HrefInfos().at(number).clickAreas.at(0).Center()));
    };
    tapLink(1);
    EXPECT_THAT(PagesInBrowser(), ElementsAre("https://play.example/"));
    app.Get<WebViewClient>().Close();
    tapLink(0);
    EXPECT_TRUE(WaitFor([&] { return Named("web_page_view/window/notice/retry").IsActive(); }));  // No server answers.
    TapWhenItCounts("web_page_view/window/close");

    TapWhenItCounts("agreeButton");
    NewPrivacyWindow::Show(app, 10000);
    TapWhenItCounts("agreement_row");
    EXPECT_EQ(PagesInBrowser().size(), 2);
}

TEST_F(PrivacyWindows, NameWhatThePlayerHasAgreedTo) {
    app.Need<Localization>().SetLanguage(Localization::Chinese);
    const auto namesIn = [](const AgreementListWindow& window) {
        return window.unitBtn->GetObject().FindWithin("names")->Get<Label>()->Text();
    };
    const std::tuple<const char*, const char*> cases[] = {
        {"", ""}, {"A", "A"}, {"A、B", "A和B"}, {"A、B、C", "A\u200BB以及C"}};
    AgreementInfo document{.Agreements = {{"Z", "", false}}};
    for (const auto& [ofGame, ofFlow] : cases) {
        auto& views = app.Need<EUIViewManager>();
        EXPECT_EQ(namesIn(*views.Show<NewPrivacyWindow>("NewPrivacyWindow", document)), ofGame);
        EXPECT_EQ(namesIn(*views.Show<PrivacySumWindow>("PrivacySumWindow", document)), ofFlow);
        document.Agreements.push_back({std::string(1, char('@' + document.Agreements.size())), "", true});
    }
    const ExpectedLog none("不存在字段agreements的值");
    const auto empty = app.Need<EUIViewManager>().Show<NewPrivacyWindow>("NewPrivacyWindow", AgreementInfo());
    EXPECT_TRUE(empty->emptyNotice->IsActive());
}

TEST_F(PrivacyWindows, AnswerForThePlatform) {
    AwaitConsent(app);
    auto& platform = app.Get<BaseNativeAgent>();
    platform.toast("Saved");
    EXPECT_EQ(TextOf("window_message/text"), "Saved");
    platform.showExitDialog("");
    TapWhenItCounts("window_dialog/window/buttons/cancel");
    EXPECT_FALSE(quit);
    platform.showExitDialog("");
    TapWhenItCounts("window_dialog/window/buttons/confirm");
    EXPECT_TRUE(WaitFor([&] { return quit; }));
}

TEST(AgreementLinks, EachNameIsLinkedOnce) {
    const std::vector<Agreement> agreements = {{"Rules", "r", true},
                                               {"《Rules》", "\"q", true},
                                               {"Rules of <b>Play", "a b>", false},
                                               {"《Play》", "p", false},
                                               {"", "e"}};
    const std::tuple<const char*, const char*> cases[] = {
        {"Rules, Rules of <b>Play", R"(<a href="r">Rules</a>, <a href="a%20b%3E">Rules of <lt>b>Play</a>)"},
        {"<i>The 《Rules》", R"(<lt>i>The <a href=""q">《Rules》</a>)"},
        {"", ""},
    };
    for (const auto& [text, linked] : cases)
        EXPECT_EQ(AgreementLinks::ParseTextToHyperLinkText(text, agreements), linked);

    const ExpectedLog notAccepted("《Play》的isAuthorized属性被设置为了false"), unknown("未找到《x》的相关配置");
    EXPECT_EQ(AgreementLinks::ParseTextToHyperLinkTextOld("Rules: 《Rules》《Rules》, 《Play》《》《x》<", agreements),
              R"(Rules: <a href=""q">《Rules》</a><a href=""q">《Rules》</a>, 《Play》《》《x》<lt>)");
}

}  // namespace privacy_windows_test

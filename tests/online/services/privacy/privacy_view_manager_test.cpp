#include "online/services/privacy/privacy_view_manager.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "online/online_app.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/scripted_bridge.h"
#include "online/services/service_settings.h"
#include "support/expected_log.h"

namespace privacy_view_manager_test {

using testing::Contains;
using testing::ElementsAre;

std::string DocumentWith(const std::string& id, bool visible = true) {
    return fmt::format(R"({{"id":{},"agreements":[{{"name":"Terms","url":"/t","isAuthorized":"TRUE"}}],)"
                       R"("modalConfig":"{{\"modalVisible\":{}}}"}})",
                       id, visible);
}

class Privacy : public testing::Test {
protected:
    PrivacyViewManager& MakeFlow() {
        app.Make<NativeBridge>(app, phone);
        app.Make<ServiceSettings>(ServiceSettings::ForServer("https://game.example"));
        app.Get<CommonUiUtil>().ApplicationQuit.Listen(app, [this] { quit = true; });
        auto& made = app.Get<PrivacyViewManager>();
        made.ShowDialog.Listen(app, [this](const auto& dialog) { dialogs.push_back(dialog); });
        return made;
    }
    void Switch(bool on) {
        GameConfig game;
        game.Distro.AdditionalRules.ShowPrivacyPolicy = on;
        app.Get<SdkConfigManager>().SetGameConfig(game);
    }
    void Publish(const std::string& document) { phone->answers["callGetProtocolsJson"] = document; }

    const std::shared_ptr<ScriptedBridge> phone = std::make_shared<ScriptedBridge>();
    std::vector<PrivacyViewManager::Dialog> dialogs;
    bool quit = false;
    OnlineApp app;
    PrivacyViewManager& flow = MakeFlow();
    const std::filesystem::path grantFile = app.folder / "player/Privacy/grant_state.txt";
};

TEST_F(Privacy, TheStartPassesWhateverThePlatformAnswers) {
    const ExpectedLog failed("There is no privacy document"), empty("隐私配置为空"), damaged("解析隐私数据错误");
    Switch(true);
    std::vector<bool> loading;
    flow.ShowLoading.Listen(app, [&](bool shown) { loading.push_back(shown); });
    phone->missing = {"callGetProtocolsJson"};
    EXPECT_EQ(flow.InitWithCommonHttpClient().Answer().extra, "安卓原生");
    flow.IsNeedLoading(false);
    phone->missing = {};
    Publish("[");
    EXPECT_TRUE(flow.Init().Answer().isOK && flow.HasReady());
    EXPECT_FALSE(flow.GetAssetJObject());

    Publish(DocumentWith("1"));
    flow.Init();
    const Agreement link = flow.GetAssetJObject().value().Agreements.at(0);
    EXPECT_EQ(link.Url, "https://game.example/t");
    EXPECT_TRUE(link.IsAuthorized);
    EXPECT_THAT(loading, ElementsAre(true, false));
    EXPECT_FALSE(exists(grantFile.parent_path()));
}

TEST_F(Privacy, WithoutADistributionItRefusesAndSwitchedOffItPasses) {
    const ExpectedLog unreadable("游戏配置解析错误"), notReady("还未获取到隐私数据");
    EXPECT_FALSE(flow.InitWithCommonHttpClient().Answer().isOK);
    EXPECT_EQ(dialogs.at(0).content, "The game configuration resolution failed");
    dialogs[0].onConfirm();
    EXPECT_TRUE(quit);

    Switch(false);
    EXPECT_TRUE(flow.InitWithCommonHttpClient().Answer().isOK);
    flow.ShowPopWindow(0, {});
    flow.ShowPrivacyPage(0, {});
    EXPECT_FALSE(flow.GetAssetJObject());
    EXPECT_EQ(notReady.Lines().size(), 3);
    EXPECT_TRUE(phone->TakeCalls().empty());
}

TEST_F(Privacy, ThePlayerIsAskedOnceForEachVisibleDocument) {
    const std::pair<std::string, bool> starts[] = {{DocumentWith("1"), true},         {DocumentWith(R"("1")"), false},
                                                   {DocumentWith("2", false), false}, {DocumentWith("2"), false},
                                                   {DocumentWith("null"), true},      {DocumentWith("null"), false}};
    for (const auto& [document, asked] : starts) {
        Publish(document);
        const Task<PrivacyResult> grant = flow.FetchWithRetries();
        EXPECT_EQ(!grant.Done(), asked) << document;
        EXPECT_EQ(phone->TakeCalls().back() == "activity.callShowPrivacy()", asked);
        EXPECT_EQ(flow.GetLocalGrantState(), !asked);
        flow.OnAgreeBtnClick();
        EXPECT_TRUE(grant.Answer().isOK);
    }
    WriteFile(grantFile, "yes");
    const Task<PrivacyResult> grant = flow.FetchWithRetries();
    flow.OnRefuseBtnClick();
    EXPECT_FALSE(grant.Answer().isOK);
    EXPECT_TRUE(quit);
    EXPECT_EQ(ReadFile(grantFile), "False");
}

TEST_F(Privacy, TryingAgainGrantsNothingByItself) {
    const ExpectedLog damaged("解析隐私数据错误"), incomplete("不含有modalConfig");
    flow.SetRetryTimes(2, {});
    app.device.network = Reachability::None;
    const Task<PrivacyResult> grant = flow.FetchWithRetries();
    const auto retryWith = [&](const std::string& document) {
        Publish(document);
        std::function(dialogs.back().onConfirm)();
    };
    EXPECT_EQ(dialogs.at(0).content, "Network Error！");
    app.device.network = Reachability::Carrier;
    retryWith("{}");
    retryWith("damaged");
    EXPECT_EQ(damaged.Lines().size(), 2);
    EXPECT_THAT(dialogs.at(2).content, testing::EndsWith("Error Code:7"));
    retryWith(DocumentWith("1"));
    EXPECT_THAT(phone->TakeCalls(), Contains("activity.callShowPrivacy()"));
    EXPECT_FALSE(grant.Done());
}

TEST_F(Privacy, WhoHasAgreedPassesOfflineWithTheCachedDocument) {
    WriteFile(grantFile, "true");
    app.device.network = Reachability::None;
    EXPECT_TRUE(flow.FetchWithRetries().Answer().isOK);
    EXPECT_FALSE(flow.HasReady());
    WriteFile(grantFile.parent_path() / "cache.txt", DocumentWith("5"));
    flow.FetchWithRetries();
    EXPECT_EQ(flow.GetAssetJObject().value().Id, "5");
}

TEST_F(Privacy, AfterAFailedFetchTheCachedDocumentCanBePutBeforeThePlayer) {
    app.device.network = Reachability::None;
    const Task<PrivacyResult> refused = flow.FetchWithRetries();
    flow.FetchFailUseCache();
    EXPECT_EQ(refused.Answer().extra, "network error");

    WriteFile(grantFile.parent_path() / "cache.txt", DocumentWith("5"));
    const Task<PrivacyResult> grant = flow.FetchWithRetries();
    flow.FetchFailUseCache();
    EXPECT_THAT(phone->TakeCalls(), ElementsAre("activity.callShowPrivacy()"));
    EXPECT_EQ(flow.GetAssetJObject().value().Id, "5");
    EXPECT_FALSE(grant.Done());
}

}  // namespace privacy_view_manager_test

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/device/device.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "meta/windows/kit/ui_temp_msg.h"
#include "meta/windows/windows_fixture.h"
#include "online/backend/services_start.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/storage/sdk_cache.h"
#include "online/services/service_settings.h"
#include "support/expected_log.h"
#include "view/ui/framework/screens/ui_loading.h"

namespace requests_test {

using testing::ElementsAre;

// Windows that are requested through CommonUiUtil, by code that has no screen.
class Requests : public WindowsFixture {
public:
    std::function<void()> Note(const std::string& answer) {
        return [this, answer] { answers.push_back(answer); };
    }

    std::vector<std::string> answers;
};

TEST_F(Requests, AreAnsweredInFrontOfWhateverSceneThereIs) {
    auto& requests = app.Get<CommonUiUtil>();
    Object& kept = menuViews.KeptCanvas();
    requests.ShowDialogWindow({.title = "Title", .content = "Play on?", .onCancel = Note("no")});
    Wait(UntilTapsCount);
    TapIn(*kept.Child(0), "cancel");
    Wait(UntilTapsCount);
    requests.ShowNewDialogWindow(
        {.content = "Too late", .onConfirm = Note("leave"), .option = DialogOption::OnlyAgreeBtn});
    Wait(UntilTapsCount);
    EXPECT_FALSE(kept.FindWithin("cancel")->IsActive());
    TapIn(*kept.Child(0), "confirm");
    EXPECT_THAT(answers, ElementsAre("no", "leave"));
    Wait(UntilTapsCount);

    requests.ShowMsg({.msg = "Saved", .seconds = 1});
    EXPECT_TRUE(kept.GetWithin<UITempMsg>());
    Wait(2);
    kept.AddChild("RealNameGuideView");
    requests.ShowMsg({.msg = "Saved", .seconds = 1});
    EXPECT_FALSE(kept.GetWithin<UITempMsg>()) << "nothing covers the guide";

    app.Need<Scenes>().Describe("next", [](Object&) {});
    requests.OnOpenScene("next");
    Frame();
    EXPECT_EQ(app.Need<Scenes>().Name(), "next");
}

TEST_F(Requests, ThePlayersReturnIsToldOnceToEach) {
    auto& requests = app.Get<CommonUiUtil>();
    const auto comeBack = [&] {
        Frame([](Input& input) { input.hasFocus = false; });
        Frame([](Input& input) { input.hasFocus = true; });
    };
    requests.AddFocusCheckAction([] { throw std::runtime_error("no order"); });
    requests.AddFocusCheckAction(Note("first"));
    requests.AddFocusCheckAction(Note("second"));
    {
        const ExpectedLog failure("no order");
        comeBack();
    }
    comeBack();
    EXPECT_THAT(answers, ElementsAre("first", "second"));
}

// Account windows whose server does not answer.
class AccountWindowsTest : public Requests {
public:
    AccountWindowsTest() { app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer("http://127.0.0.1:1")); }

    void StartAccounts(const std::string& distribution) {
        app.Get<SdkConfigManager>().ChooseDistribution(distribution);
        const Task<PandrelService*> starting = StartServices(app);
        while (!starting.Done()) Frame();
    }
    bool IsOpen(const char* window) { return facade.GetCloudSaveCanvas()->FindWithin(window) != Ref<Object>(); }

    AccountSdkUIFacade& facade = app.Need<AccountSdkUIFacade>();
};

TEST_F(AccountWindowsTest, OpenAsTheDistributionWants) {
    StartAccounts("email");
    facade.ShowView();
    facade.ShowPasswordLoginUI();
    EXPECT_TRUE(IsOpen(AccountWindows::EmailLoginAndRegistration));
    EXPECT_FALSE(IsOpen(AccountWindows::Login));
    app.Need<EventBus>().Dispatch<NewUIEventEnum::OpenLoginView>("ann@example.com");
    Wait(UntilTapsCount);
    EXPECT_EQ(Named<InputField>("account/field").Text(), "ann@example.com");
    EXPECT_EQ(facade.GetCloudSaveCanvas()->GetAllWithin<EUIBaseView>().size(), 1u) << "in place of the last one";

    facade.HideView();
    EXPECT_FALSE(facade.GetCloudSaveCanvas()->FindWithin("LoginWindow")->IsActive());
    facade.ShowView();
    EXPECT_TRUE(facade.GetAccountisActiveAndEnabled(true));
    app.Need<EventBus>().Dispatch<NewUIEventEnum::CloseCloudSaveView>();
    EXPECT_FALSE(facade.GetAccountisActiveAndEnabled(true));
    EXPECT_TRUE(facade.GetAccountisActiveAndEnabled(false)) << "the corner's button is there";
    TapIn(*facade.GetCloudSaveCanvas(), "AccountInformationBtn");
    EXPECT_TRUE(IsOpen(AccountWindows::Information));

    LoadEmptyScene();
    EXPECT_FALSE(facade.GetCloudSaveCanvas()->FindWithin("LoginWindow")->IsActive());
    facade.AddUsedAccount("ann@example.com");
    facade.AddUsedAccount("bo@example.com");
    facade.AddUsedAccount("ann@example.com");
    EXPECT_THAT(app.Need<AccountStateManager>().Core.Cache.UsedAccounts(),
                ElementsAre("ann@example.com", "bo@example.com"));
}

TEST_F(AccountWindowsTest, ADistributionWithoutPasswordsHasNoLoginWindow) {
    StartAccounts("guest");
    facade.ShowView();
    facade.ShowPasswordLoginUI();
    EXPECT_FALSE(facade.GetAccountisActiveAndEnabled(false));
}

TEST_F(AccountWindowsTest, DialogsShowTextsFromOutsideAsTheyStand) {
    StartAccounts("email");
    auto& requests = app.Get<Accounts::CommonUiUtil>();
    const Ref<Object> canvas = requests.ShowLoadingTransformParent;
    requests.ShowNewDialogWindow({.owner = canvas, .title = "Banned", .content = "<b>ann</b>", .confirmText = "OK"});
    EXPECT_EQ(canvas->FindWithin("text")->Get<Label>()->ParsedText(), "<b>ann</b>");
    EXPECT_FALSE(canvas->FindWithin("cancel")->IsActive());
    requests.Toast("");
    EXPECT_FALSE(canvas->FindWithin("account_message"));
    requests.Toast("<b>ann</b>");
    EXPECT_TRUE(canvas->FindWithin("account_message")) << "beside the dialog, which says the same";

    requests.ShowLoading();
    requests.HideLoading();
    requests.ShowLoading();
    Frame();
    int windows = 0;
    for (const Ref<Object>& child : canvas->Children()) windows += child->name == UILoading::PlainWindow;
    EXPECT_EQ(windows, 1);
}

}  // namespace requests_test

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "meta/windows/accounts/account_dropdown.h"
#include "meta/windows/accounts/account_login_view.h"
#include "meta/windows/accounts/account_windows_fixture.h"
#include "online/platform/kit/storage/sdk_cache.h"
#include "support/expected_log.h"

namespace login_windows_test {

using testing::ElementsAre;

struct LoginWindows : AccountWindowsFixture {
    static constexpr const char *Window = AccountWindows::Login, *List = "account_list/sheet";

    void Open(const std::string& distribution) {
        Start(distribution);
        Facade().ShowPasswordLoginUI();
        app.Get<SdkEvents>().LoginResultAction.Listen(*this, [this](const auto&) { ++tries; });
    }
    void UseBefore(const std::vector<std::string>& accounts) {
        for (const std::string& account : accounts) Facade().AddUsedAccount(account);
        Facade().ShowPasswordLoginUI();
        Wait(0.5);  // The last window has to disappear first.
    }
    std::string Account() { return Named<InputField>("account/field").Text(); }

    int tries = 0;
};

TEST_F(LoginWindows, OfferTheAccountsThatWereUsedBefore) {
    Open("phone");
    EXPECT_FALSE(Named("account/used").IsActive()) << "there is none yet";
    UseBefore({"13800000001", "13800000002"});
    EXPECT_EQ(Account(), "13800000002");
    Press("account/used/arrow");
    Wait(0.1);
    EXPECT_EQ(RectOf(List).Size().y, 100);
    EXPECT_FALSE(Named("item_1/Button").IsActive());
    Named<DropDownItemRemove>("item_1/Button").RemoveDropDownItem();
    Wait(0.5);
    EXPECT_EQ(RectOf(List).Size().y, 50);
    EXPECT_EQ(Manager().Core.Cache.UsedAccounts().size(), 2u) << "until the window is opened again";

    UseBefore({"13800000003", "13800000004", "13800000001"});
    Press("account/used/arrow");
    Wait(0.1);
    EXPECT_EQ(RectOf(List).Size().y, 150);
    Press("item_1");
    EXPECT_EQ(Account(), "13800000004");
    Type("account/field", "1");
    Press("account/used/arrow");
    Press("item_1");
    EXPECT_EQ(Account(), "13800000004") << "also one that was chosen already";
    EXPECT_THAT(Manager().Core.Cache.UsedAccounts(),
                ElementsAre("13800000001", "13800000004", "13800000003", "13800000002"));
}

TEST_F(LoginWindows, SendNothingWithoutTheConsentThatTheDistributionWants) {
    Open("both");
    int asked = 0;
    app.Get<SdkEvents>().OnShowPrivacyPolicy.Listen(*this, [&] { ++asked; });
    const Vector3 place = Named("AccountLoginView/window").LocalPosition();
    Press("LoginBtn");
    Press("LoginBtn");
    Wait(2);
    EXPECT_EQ(Named("AccountLoginView/window").LocalPosition(), place);
    EXPECT_TRUE(Named("consent/toggle/frame").IsActive());
    EXPECT_EQ(tries, 0);
    {
        const ExpectedLog beforeTheStart("还未获取到隐私数据");
        Press("consent/toggle/policy");
    }
    EXPECT_EQ(asked, 1);
    Press("consent/toggle/box");
    EXPECT_FALSE(Named("consent/toggle/frame").IsActive());
    Press("LoginBtn");
    EXPECT_EQ(tries, 1) << "nothing was typed";
    EXPECT_TRUE(IsOpen(Window));
}

TEST_F(LoginWindows, LeadWhereTheDistributionLetsThePlayerGo) {
    Start("both");
    SdkLoginView& view = Manager().State.View;
    DistroInfo& rules = Manager().Config.Distro;
    view.Closable = false;
    rules.Profiles.Password.Editable = EditableKind::Once;
    Facade().ShowPasswordLoginUI();
    EXPECT_FALSE(Named("AccountLoginView/window/close").IsActive());
    EXPECT_FALSE(Named("GotoChangePasswordBtn").IsActive());

    rules.GrantTypes->front().Password.AllowRegister.Disabled = true;
    Press("GotoPhoneRegisteViewBtn");
    EXPECT_TRUE(IsOpen("account_message"));
    EXPECT_FALSE(IsOpen(AccountWindows::PhoneRegistration));
    rules.GrantTypes->front().Password.AllowRegister.Disabled = false;
    Press("GotoPhoneRegisteViewBtn");
    EXPECT_TRUE(IsOpen(AccountWindows::PhoneRegistration));
    Press("PhoneRegisteView/window/close");
    EXPECT_TRUE(WaitFor([&] { return IsOpen(Window); }));
}

TEST_F(LoginWindows, KeepWhatWasTypedUntilSomebodyIsSignedIn) {
    Open("both");
    UseBefore({"13800000001"});
    Type("account/field", Address);
    for (const auto& [way, back] : {std::pair{"GotoPhoneRegisteViewBtn", "PhoneRegisteView/window/close"},
                                    std::pair{"GotoChangePasswordBtn", "AccountChangePasswordView/window/close"}}) {
        Press(way);
        Press(back);
        ASSERT_TRUE(WaitFor([&] { return IsOpen(Window); }));
        Wait(0.5);
        EXPECT_EQ(Account(), Address) << way;
    }
    RegisterPhone();
    ASSERT_TRUE(LogsIn(PhoneNumber));
    EXPECT_EQ(Facade().typedAccount, "");
}

TEST_F(LoginWindows, LeadBackFromTheRegistrationWhereALoginIsRequired) {
    Start("email");
    Manager().State.View.Closable = false;
    Facade().ShowPasswordLoginUI();
    const Object& close = Named("EmailLoginRegisteView/window/close");
    EXPECT_FALSE(close.IsActive());
    Press("RegisteViewBtn");
    Press("EmailLoginRegisteView/window/close");
    EXPECT_TRUE(Named("LoginView").IsActive());
    EXPECT_FALSE(close.IsActive());
}

TEST_F(LoginWindows, ExplainAnAddressWhileTheButtonIsHeld) {
    Open("email");
    Press("RegisteViewBtn");
    Wait(0.4);
    const Vector2 button = MiddleOf("InfoBtn");
    Touch(0, TouchPhase::Began, button);
    Wait(0.1);
    EXPECT_TRUE(Named("ExplainText").IsActive());
    Touch(0, TouchPhase::Ended, button);
    EXPECT_FALSE(Named("ExplainText").IsActive());
}

}  // namespace login_windows_test

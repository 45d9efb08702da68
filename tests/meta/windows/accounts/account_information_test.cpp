#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/ui/text/input_field.h"
#include "meta/windows/accounts/account_actions.h"
#include "meta/windows/accounts/account_windows_fixture.h"
#include "online/accounts/account_sdk.h"
#include "online/platform/http/http_stack.h"
#include "sim/data/localization.h"
#include "view/texts/language_setting.h"

namespace account_information_test {

using testing::HasSubstr;
using testing::IsEmpty;

struct AccountInformation : AccountWindowsFixture {
    static constexpr const char* Window = "AccountInformationView";
    static inline const std::string NewPassword = "battery5staple";

    bool IsShown(const std::string& path) { return IsOpen(path) && Named(path).IsActive(); }
    void Open() {
        Facade().ClickDataBtn();
        Wait(0.4);
    }
    bool WaitUntilClosed(std::string_view window) {
        return WaitFor([&] { return !IsOpen(window); });
    }
    void Confirm() { Press("window_dialog/window/buttons/confirm"); }

    void TypeNewPassword() {
        Type("passwords/password/field", NewPassword);
        Type("passwords/again/field", NewPassword);
        Press("ConfirmChangePasswordBtn");
        ASSERT_TRUE(WaitUntilClosed("AccountChangePasswordView"));
        EXPECT_TRUE(IsOpen(Window));
    }

    // Calls the server, which answers only a signed-in player.
    bool IsAnswered() { return Await(Manager().Client.UserProfile.GetUserProfileAsync({})).IsOk(); }
};

TEST_F(AccountInformation, ShowsAnAccountOfAPhoneNumberAndResetsItsPassword) {
    Start("both");
    RegisterPhone();
    ASSERT_TRUE(LogsIn(PhoneNumber));
    Open();
    EXPECT_EQ(TextOf("PhoneNumberContent/value"), PhoneNumber);
    EXPECT_EQ(TextOf("PlayerIdContent/value"), std::to_string(Manager().State.User.PlayerId));
    for (const char* hidden : {"EmailContent", "ChannelUIDContent", "LocalCloudSaveTagContent", "BindPhoneBtn",
                               "BindAppleBtn", "BindGoogleBtn"})
        EXPECT_FALSE(IsShown(hidden)) << hidden;
    for (const char* shown : {"ChangeEmailBtn", "ChangePhoneBtn", "LogOutBtn"}) EXPECT_TRUE(IsShown(shown)) << shown;

    const Vector2 info = RectTransform::Of(Named("PhoneNumberContent/InfoBtn")).WorldRect().Center();
    Touch(0, TouchPhase::Began, info);
    Wait(0.1);
    EXPECT_THAT(TextOf("ExplainText"), HasSubstr("codes"));
    EXPECT_FALSE(IsShown("PhoneNumberContent/InfoBtn/picture"));
    Touch(0, TouchPhase::Ended, info);
    EXPECT_FALSE(IsShown("ExplainText"));

    app.Need<LanguageSetting>().Choose(Localization::Chinese);
    EXPECT_EQ(TextOf("PhoneNumberContent/caption") + TextOf("LogOutBtn/label"), "手机号退出登录");
    app.Need<LanguageSetting>().Choose(Localization::English);

    Press("ChangePasswordBtn");
    ASSERT_TRUE(WaitFor([&] { return IsOpen("AccountChangePasswordView"); }));
    EXPECT_EQ(Named<InputField>("AccountInputField").Text(), PhoneNumber);
    EXPECT_FALSE(Named<InputField>("AccountInputField").interactable);
    Type("SendSmsContent/code", FetchCode(PhoneNumber, "SendSmsContent/send"));
    TypeNewPassword();
    EXPECT_TRUE(IsAnswered()) << "the reset has not ended this session";
    Confirm();

    Press("LogOutBtn");
    Press("window_dialog/window/buttons/cancel");
    ASSERT_TRUE(WaitUntilClosed("window_dialog"));
    EXPECT_TRUE(Manager().HasLoggedIn());
    Press("LogOutBtn");
    Confirm();
    ASSERT_TRUE(WaitUntilClosed(Window));
    EXPECT_FALSE(Manager().HasLoggedIn());
    EXPECT_TRUE(LogsIn(PhoneNumber, NewPassword));
}

TEST_F(AccountInformation, AddsAnAddressAndResetsThePasswordByItsLink) {
    Start("both");
    RegisterPhone();
    ASSERT_TRUE(LogsIn(PhoneNumber));
    Open();
    Press("ChangeEmailBtn");
    ASSERT_TRUE(WaitFor([&] { return IsOpen("ChangeEmailView"); }));
    EXPECT_FALSE(IsShown("ChangeEmailView/window/EmailInputField")) << "there is none yet";
    Wait(5);  // Waits until the greeting after the sign-in has disappeared.
    Press("proof/send");
    EXPECT_EQ(TextOf("account_message/text"), "Please enter a valid e-mail address") << "not that it is hers already";
    Type("NewEmailInputField", Address);
    Type("proof/code", FetchCode(Address));
    Type("ChangeEmailView/window/password/field", Password);
    Press("window/ChangeEmailBtn");
    ASSERT_TRUE(WaitUntilClosed("ChangeEmailView"));
    Confirm();
    EXPECT_FALSE(Manager().HasLoggedIn());

    ASSERT_TRUE(LogsIn(Address));
    EXPECT_EQ(Manager().State.User.Phone, PhoneNumber);
    Open();
    EXPECT_FALSE(IsShown("ChangeEmailBtn")) << "it is proven";
}

TEST_F(AccountInformation, AnAccountOfAnAddressResetsItsPasswordByALink) {
    Start("email");
    RegisterAddress();
    ASSERT_TRUE(LogsIn(Address));
    Open();
    EXPECT_FALSE(IsShown("ChangePhoneBtn") || IsShown("BindPhoneBtn"));
    Press("ChangePasswordBtn");
    ASSERT_TRUE(WaitFor([&] { return IsOpen("AccountChangePasswordView"); }));
    EXPECT_EQ(Named<InputField>("AccountInputField").Text(), Address);
    EXPECT_FALSE(IsShown("SendSmsContent"));
    TypeNewPassword();
    EXPECT_EQ(OpenLink(NewPassword), 200);
    EXPECT_TRUE(IsAnswered());
    EXPECT_TRUE(LogsIn(Address, NewPassword));
}

TEST_F(AccountInformation, WhoIsNotSignedInFindsTheDeviceAndTheWayToANewPassword) {
    Start("both");
    Open();
    EXPECT_EQ(TextOf("DeviceIdContent/value"), Manager().State.UniqueId);
    EXPECT_FALSE(IsShown("PlayerIdContent") || IsShown("BtnContent"));

    Manager().State.Status = LoginStatus::RegisteSuccess;
    app.Need<EventBus>().Dispatch<NewUIEventEnum::OpenChangeAccountPasswordView>(PhoneNumber);
    Wait(0.4);
    EXPECT_TRUE(IsShown("SendSmsContent"));
    Type("AccountInputField", Address);
    EXPECT_FALSE(IsShown("SendSmsContent"));
    Facade().Close(Window);
    Press("AccountChangePasswordView/window/close");
    ASSERT_TRUE(WaitUntilClosed("AccountChangePasswordView"));
    EXPECT_FALSE(IsOpen(Window)) << "a registration is no sign-in";
}

TEST_F(AccountInformation, TellsAGuestNoSecretAndWhatIsKeptWhere) {
    Start("guest");
    const auto login = app.Need<AccountSdk>().Login();
    ASSERT_TRUE(WaitFor([&] { return login.Done(); }));
    Facade().FixDataString = [](auto kind, const std::string&) {
        return kind == AccountSdkController::DataType::DeviceId ? "<b>this one</b>" : "";
    };
    Open();
    EXPECT_EQ(TextOf("DeviceIdContent/value"), "<b>this one</b>");
    EXPECT_FALSE(IsShown("ChannelUIDContent")) << "it is what the guest signs in with";
    EXPECT_FALSE(IsShown("ChangePasswordBtn"));

    Facade().ClickInfoBtn();
    ASSERT_TRUE(WaitUntilClosed(Window));
    EXPECT_THAT(TextOf("CloudSaveInfoView/window/scroll/viewport/text"), HasSubstr("as a guest"));
    Press("CloudSaveInfoView/window/CloudSaveInfoBtn");
    ASSERT_EQ(PagesInBrowser().size(), 1u);
    const auto page = Await(app.Get<HttpStack>().Send({.url = PagesInBrowser().front()})).Unwrap();
    EXPECT_THAT(page.body, HasSubstr("What the server keeps"));
}

TEST_F(AccountInformation, OffersWhatTheDistributionAllows) {
    Start("both");
    AccountStateManager& accounts = Manager();
    DistroInfo& distribution = accounts.Config.Distro;
    Accounts::User& user = accounts.State.User;
    const auto offered = [&](bool isOfChannel = false) { return AccountActions::Of(accounts, isOfChannel); };
    accounts.State.Session.LoginBy = UniversalSdkType::Phone;
    user.Phone = PhoneNumber;
    EXPECT_EQ(offered(),
              (AccountActions{.changeEmail = true, .changePhone = true, .resetPassword = true, .logOut = true}));

    distribution.GrantTypes->front().Password.AllowRegister.AccountType = PasswordAuthAccountType::Email;
    EXPECT_EQ(offered(), (AccountActions{.changeEmail = true, .resetPassword = true, .logOut = true}));
    user.IsEmailValidated = true;
    distribution.Profiles.LogOut.Editable = EditableKind::Never;
    EXPECT_EQ(offered(), AccountActions{.resetPassword = true});

    user = {};
    distribution.Profiles.Phone.ChannelAllowed = distribution.Profiles.Email.ChannelAllowed = true;
    EXPECT_EQ(offered(true), (AccountActions{.changeEmail = true, .bindPhone = true, .logOut = true}));
    accounts.State.Session.LoginBy = UniversalSdkType::Guest;
    distribution.Profiles.LogOut.ChannelAllowed = false;
    EXPECT_EQ(offered(true), AccountActions{.bindPhone = true});

    distribution.GrantTypes->push_back({"Google"});
    distribution.Profiles.Google.Editable = EditableKind::Always;
    EXPECT_FALSE(offered().bindGoogle) << "the game has not agreed";
    accounts.Events.OnGetLegencyAvailable = [] { return true; };
    EXPECT_TRUE(offered().bindGoogle);
    user.GooglePlay = {"ann"};
    EXPECT_FALSE(offered().bindGoogle);
}

}  // namespace account_information_test

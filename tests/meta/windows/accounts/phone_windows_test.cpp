#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/ui/controls/button.h"
#include "meta/windows/accounts/account_windows_fixture.h"
#include "meta/windows/accounts/common_phone_verify_view.h"
#include "online/platform/kit/storage/sdk_cache.h"

namespace phone_windows_test {

using namespace std::chrono_literals;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct PhoneWindows : AccountWindowsFixture {
    static constexpr const char *Registration = AccountWindows::PhoneRegistration,
                                *Form = AccountWindows::PhoneVerification;

    void OpenRegistration() { app.Need<EventBus>().Dispatch<NewUIEventEnum::OpenPhoneRegisteView>(); }
    bool CanSend() { return Named<Button>("proof/send").interactable; }
};

TEST_F(PhoneWindows, RegisterANumberInTwoSteps) {
    std::string log;
    const LogTap tap([&](LogLevel level, std::string_view line) {
        if (level == LogLevel::Error) ADD_FAILURE() << line;
        log += line;
    });
    Start("phone");
    app.Get<CloudSaveUiUtil>().OnSetRegisteViewAccountAction(PhoneNumber);
    app.Get<CloudSaveUiUtil>().OnSetRegisteViewAccountAction(Address);
    OpenRegistration();
    EXPECT_EQ(Named<InputField>("numberStep/phone").Text(), PhoneNumber);
    EXPECT_EQ(Facade().suggestedPhone, "");
    Type("numberStep/phone", PhoneNumber + "99");
    EXPECT_EQ(Named<InputField>("numberStep/phone").Text(), PhoneNumber) << "no number is longer";

    const Vector2 place = MiddleOf("PhoneRegisteView/window");
    Press("proof/send");
    Wait(0.1);
    EXPECT_NE(MiddleOf("PhoneRegisteView/window"), place);
    Wait(2);
    EXPECT_EQ(MiddleOf("PhoneRegisteView/window"), place);
    EXPECT_TRUE(Named("consent/toggle/frame").IsActive()) << "the player has not agreed yet";
    EXPECT_FALSE(IsOpen("window_dialog"));
    Press("consent/toggle");
    const std::string code = FetchCode(PhoneNumber);
    EXPECT_THAT(TextOf("progress"), HasSubstr("2."));

    Type("proof/code", code);
    Tap("numberStep/confirm");
    Named<InputField>("numberStep/phone").SetText(OtherNumber);  // Changed while the server checks the code.
    ASSERT_TRUE(WaitFor([&] { return Named("passwordStep").IsActive(); }));
    EXPECT_FALSE(Named("numberStep").IsActive());

    Type("passwords/password/field", Password);
    Type("passwords/again/field", Password + "r");
    Press("passwordStep/register");
    EXPECT_TRUE(Named("passwords/password/mark").IsActive());
    EXPECT_TRUE(Named("passwords/again/mark").IsActive());
    Press("passwords/password/eye");
    EXPECT_FALSE(Named<InputField>("passwords/again/field").IsMasked()) << "one eye for both";
    Type("passwords/again/field", Password);
    Press("passwordStep/register");
    ASSERT_TRUE(WaitFor([&] { return !IsOpen(Registration); }));
    EXPECT_THAT(Manager().Core.Cache.UsedAccounts(), ElementsAre(PhoneNumber));
    EXPECT_TRUE(LogsIn(PhoneNumber));
    EXPECT_EQ(Manager().State.User.Phone, PhoneNumber);
    for (const std::string& secret : {code, Password}) EXPECT_THAT(log, Not(HasSubstr(secret)));
}

TEST_F(PhoneWindows, CountOnWhenTheyAreOpenedAgain) {
    Start("phone");
    OpenRegistration();
    EXPECT_TRUE(CanSend());
    Type("numberStep/phone", PhoneNumber);
    Press("consent/toggle");
    FetchCode(PhoneNumber);
    Press("PhoneRegisteView/window/close");
    ASSERT_TRUE(WaitFor([&] { return !IsOpen(Registration); }));

    Pass(20s);
    OpenRegistration();
    Wait(0.5);
    EXPECT_FALSE(CanSend());
    EXPECT_EQ(Named<InputField>("numberStep/phone").Text(), "");
    Wait(38);
    EXPECT_FALSE(CanSend());
    Wait(3);
    EXPECT_TRUE(CanSend());
}

TEST_F(PhoneWindows, SayWhenNobodyCanRegister) {
    Start("phone");
    AllowRegister& registration = Manager().Config.Distro.GrantTypes->front().Password.AllowRegister;
    registration.Disabled = true;
    OpenRegistration();
    Press("proof/send");
    EXPECT_EQ(TextOf("account_message/text"), "Nobody can register at the moment");
    Wait(3);
    registration.DisabledWarning = "Come back on <b>Monday</b>";
    Press("proof/send");
    EXPECT_EQ(TextOf("account_message/text"), registration.DisabledWarning);
    EXPECT_FALSE(IsOpen("window_dialog"));
}

TEST_F(PhoneWindows, ChangeTheNumberOfAnAccount) {
    Start("both");
    RegisterPhone();
    ASSERT_TRUE(LogsIn(PhoneNumber));
    Manager().State.View.LastLoginAccount = "";  // As after a renewal of the session.
    Facade().OpenChangePhoneView();
    EXPECT_THAT(TextOf("CommonPhoneVerifyView/window/guide"), HasSubstr(PhoneNumber));
    Type("window/phone", PhoneNumber);
    Press("proof/send");
    EXPECT_FALSE(IsOpen("window_dialog")) << "it is the player's own already";

    Type("window/phone", OtherNumber);
    Type("proof/code", FetchCode(OtherNumber));
    Type("window/password/field", Password);
    Press("CommonPhoneVerifyView/window/confirm");
    ASSERT_TRUE(WaitFor([&] { return !IsOpen(Form); }));
    EXPECT_EQ(Manager().Core.Cache.UsedAccounts().front(), OtherNumber);
    EXPECT_TRUE(LogsIn(OtherNumber));
}

// Some distributions ask players who registered by e-mail for a phone number.
TEST_F(PhoneWindows, AddANumberBeforeThePlayerGoesOn) {
    Start("both");
    RegisterAddress();
    int logins = 0;
    app.Get<SdkEvents>().LoginResultAction.Listen(*this, [&](const auto& result) { logins += result.IsOk(); });
    ASSERT_TRUE(LogsIn(Address));
    Press("window_dialog/window/buttons/confirm");
    EXPECT_EQ(logins, 0);
    EXPECT_THAT(TextOf("CommonPhoneVerifyView/window/guide"), HasSubstr(Address));
    Press("CommonPhoneVerifyView/window/close");
    EXPECT_EQ(logins, 1);
    ASSERT_TRUE(WaitFor([&] { return !IsOpen(Form); }));
    EXPECT_EQ(logins, 1);

    Facade().OpenBindPhoneView();
    Wait(0.5);
    app.Get<Accounts::Localization>().SetCurrentLanguage("Chinese");
    EXPECT_EQ(TextOf("CommonPhoneVerifyView/window/ribbon/title"), "绑定手机号");
    EXPECT_THAT(TextOf("CommonPhoneVerifyView/window/guide"), AllOf(HasSubstr("手机号"), HasSubstr(Address)));
    Type("window/phone", PhoneNumber);
    Type("proof/code", FetchCode(PhoneNumber));
    Type("window/password/field", Password);
    Press("CommonPhoneVerifyView/window/confirm");
    ASSERT_TRUE(WaitFor([&] { return !IsOpen(Form); }));
    EXPECT_TRUE(LogsIn(PhoneNumber));
    EXPECT_EQ(Manager().State.User.Email, Address);
}

TEST_F(PhoneWindows, CanStayOpenWhenTheGameIsQuit) {
    Start("both");
    RegisterAddress();
    ASSERT_TRUE(LogsIn(Address));
    Press("window_dialog/window/buttons/confirm");
    EXPECT_TRUE(IsOpen(Form));
}

}  // namespace phone_windows_test

#include <utility>

#include "engine/app/app.h"
#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/accounts/account_dropdown.h"
#include "meta/windows/accounts/account_information_view.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "meta/windows/accounts/cloud_save_info_view.h"
#include "meta/windows/accounts/common_phone_verify_view.h"
#include "meta/windows/accounts/email_login_registe_view.h"
#include "meta/windows/accounts/phone_registe_view.h"
#include "online/accounts/screens/account_ui.h"
#include "online/accounts/session/account_state_manager.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

constexpr char SampleNumber[] = "13800000000", SamplePassword[] = "heron 1234",
               SampleAddress[] = "a.rather.long.address.of.a.player@mail.example.org";

void AwaitCode(Object& screen) {
    PhoneRegisteView& view = *screen.Get<PhoneRegisteView>();
    view.phone->SetText(SampleNumber);
    view.progress->SetTerm("cloudsave/input_phone_sms_password_step2");
    view.consent->GetObject().SetActive(true);
    view.consent->frame->SetActive(true);
    screen.GetScope().Need<App>().Get<Accounts::CommonUiUtil>().SetWaitSmsText(60);
}

void ChoosePassword(Object& screen) {
    PhoneRegisteView& view = *screen.Get<PhoneRegisteView>();
    view.SetStep(PhoneRegisteView::TwoStep::SetPassword);
    for (const Ref<InputField>& field : {view.password, view.again}) field->SetText(SamplePassword);
    screen.GetScope().Need<App>().Get<CloudSaveUiUtil>().OnPasswordDiffAction();
}

void ChangeNumber(Object& screen) {
    CommonPhoneVerifyView& form = *screen.Get<CommonPhoneVerifyView>();
    form.SetTitleGa(form.changePicture)
        .SetTitleText("cloudsave/change_phone_number")
        .SetGuideText("cloudsave/phone_change_account", SampleNumber);
}

void AddNumber(Object& screen) {
    CommonPhoneVerifyView& form = *screen.Get<CommonPhoneVerifyView>();
    form.SetTitleGa(form.bindPicture)
        .SetTitleText("cloudsave/bind_phone")
        .SetGuideText("cloudsave/phone_bind_account", SampleAddress);
    form.password->SetText(SamplePassword);
}

// Opens the window again with a sample account, or signed out if the kind is Unknown.
Object& OpenAs(Object& screen, UniversalSdkType kind, Accounts::User user) {
    auto& state = screen.GetScope().Need<AccountStateManager>().State;
    const SdkState nobody = state;
    if (kind != UniversalSdkType::Unknown) {
        user.Id = 5'000'000'007;
        user.PlayerId = 7;
        state.Status = LoginStatus::LoggedIn;
        state.Session.LoginBy = kind;
    }
    state.User = std::move(user);
    state.UniqueId = "5d41402abc4b2a76b9719d911017c5925d41402abc4b2a76b9719d911017c592";
    Object& opened = *screen.GetScope().Need<Templates>().Instantiate(screen.name, *screen.Parent());
    state = nobody;
    screen.Destroy();
    return opened;
}

const Accounts::User WithPhone = {.Phone = SampleNumber},
                     WithAddress = {.Email = SampleAddress, .IsEmailValidated = true};

void ShowNobody(Object& screen) { OpenAs(screen, UniversalSdkType::Unknown, {}); }
void ShowGuest(Object& screen) { OpenAs(screen, UniversalSdkType::Guest, {}); }
void ShowPhoneAccount(Object& screen) { OpenAs(screen, UniversalSdkType::Phone, WithPhone); }
void ShowEmailAccount(Object& screen) { OpenAs(screen, UniversalSdkType::Email, WithAddress); }

void ShowChannelAccount(Object& screen) {
    Accounts::User user = WithAddress;
    user.Phone = WithPhone.Phone;
    user.NativeUserInfo = UserAuthService::NativeUserInfo{.Id = "80071234", .Name = "Old Tom of the Hill"};
    auto& view = *OpenAs(screen, UniversalSdkType::Carrier, user).Get<AccountInformationView>();
    view.LocalCloudSaveTagContent->Show("town-3");
    view.BindAppleBtn->SetActive(true);
    view.BindGoogleBtn->SetActive(true);
    view.ChannelUIDContent->InfoBtn->onLongTouch.Raise(true);
}

void ExplainChannel(Object& screen) {
    auto& view = *screen.Get<CloudSaveInfoView>();
    view.DetailText->SetTerm("cloudsave/pandrel_channel_account_info");
    view.CloudSaveInfoBtn->SetActive(true);
}

void ResetOwnPassword(Object& screen) {
    screen.GetScope().Need<AccountSdkUIFacade>().typedAccount = SampleNumber;
    Object& opened = OpenAs(screen, UniversalSdkType::Phone, WithPhone);
    for (const char* field : {"password/field", "again/field"})
        opened.FindWithin(field)->Get<InputField>()->SetText(SamplePassword);
    opened.FindWithin("T3Logo")->SetActive(true);
}

void TypeAccount(Object& screen) {
    PasswordLoginView& view = *screen.Get<PasswordLoginView>();
    view.account->SetText(SampleAddress);
    view.password->SetText(SamplePassword);
}

void PickAccount(Object& screen) {
    const Ref<Dropdown> accounts = screen.GetWithin<AccountDropdown>()->accountsDropdown;
    accounts->GetObject().SetActive(true);
    accounts->SetOptions({SampleNumber, SampleAddress, "13900000001", "bo@example.org"});
    screen.GetScope().Need<Tweens>().After(*accounts, 0.5f, [accounts] { accounts->Show(); }).Unscaled();
}

void RegisterAddress(Object& screen) {
    EmailLoginRegisteView& view = *screen.Get<EmailLoginRegisteView>();
    view.ClickRegisteViewBtn1();
    view.newEmail->SetText(SampleAddress);
    view.registeConsent->frame->SetActive(true);
}

void ExplainAddress(Object& screen) {
    RegisterAddress(screen);
    screen.Get<EmailLoginRegisteView>()->ExplainText->SetActive(true);
}

}  // namespace

SampleList AccountSamples() {
    return {
        {"AccountChangePasswordView", ShowNobody},
        {"AccountChangePasswordView:phone", ResetOwnPassword},
        {"AccountInformationView", ShowPhoneAccount},
        {"AccountInformationView:channel", ShowChannelAccount},
        {"AccountInformationView:email", ShowEmailAccount},
        {"AccountInformationView:guest", ShowGuest},
        {"AccountInformationView:signed_out", ShowNobody},
        {"AccountLoginView:accounts", PickAccount},
        {"AccountLoginView:typed", TypeAccount},
        {"ChangeEmailView", ShowEmailAccount},
        {"ChangeEmailView:first", ShowPhoneAccount},
        {"CloudSaveInfoView:channel", ExplainChannel},
        {"CommonPhoneVerifyView", ChangeNumber},
        {"CommonPhoneVerifyView:bind", AddNumber},
        {"EmailLoginRegisteView:explained", ExplainAddress},
        {"EmailLoginRegisteView:register", RegisterAddress},
        {"PhoneRegisteView:code", AwaitCode},
        {"PhoneRegisteView:password", ChoosePassword},
    };
}

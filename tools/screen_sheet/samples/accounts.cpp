#include "engine/app/app.h"
#include "meta/windows/accounts/common_phone_verify_view.h"
#include "meta/windows/accounts/phone_registe_view.h"
#include "online/accounts/screens/account_ui.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

constexpr char SampleNumber[] = "13800000000", SamplePassword[] = "heron 1234";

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
        .SetGuideText("cloudsave/phone_bind_account", "a.rather.long.address.of.a.player@mail.example.org");
    form.password->SetText(SamplePassword);
}

}  // namespace

SampleList AccountSamples() {
    return {
        {"CommonPhoneVerifyView", ChangeNumber},
        {"CommonPhoneVerifyView:bind", AddNumber},
        {"PhoneRegisteView:code", AwaitCode},
        {"PhoneRegisteView:password", ChoosePassword},
    };
}

/*
 * Passes what the player typed to whoever opened the window, and leaves the check of phone,
 * password and code to the listeners of VerifyPhoneResult. The opener first sets title, guide and
 * picture through setters that return the view, so the calls can be chained. Sending a code goes
 * straight to AccountSdkController and does not raise the event.
 */
#include "meta/windows/accounts/common_phone_verify_view.h"

#include <utility>

#include "engine/app/app.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/screens/account_ui.h"

CommonPhoneVerifyView& CommonPhoneVerifyView::SetTitleText(std::string term) {
    title->SetTerm(std::move(term));
    return *this;
}

CommonPhoneVerifyView& CommonPhoneVerifyView::SetGuideText(std::string term, std::string argument) {
    guide->SetTerm(std::move(term), std::move(argument));
    guide->GetObject().SetActive(true);
    return *this;
}

CommonPhoneVerifyView& CommonPhoneVerifyView::HideGuideText() {
    guide->GetObject().SetActive(false);
    return *this;
}

// Compares each picture with the given one, so a picture that is none of the three, or null, hides
// them all.
CommonPhoneVerifyView& CommonPhoneVerifyView::SetTitleGa(const Ref<Object>& picture) {
    for (const Ref<Object>& each : {changePicture, bindPicture, securityPicture}) each->SetActive(each == picture);
    return *this;
}

void CommonPhoneVerifyView::ClickExitBtn() {
    Close();
    GetScope().Need<AccountScreens>().ClickDataBtn();
}

// Sends a code, unless the number is the player's own.
void CommonPhoneVerifyView::ClickSendSmsBtn() {
    Scope& app = GetScope().Need<App>();
    const SdkState& state = app.Need<AccountStateManager>().State;
    // An empty number must not count as the player's own: for a player without a phone, it would
    // equal the empty User.Phone and bring up the wrong toast. It goes on to SendSmsCode instead.
    const std::string& number = phone->Text();
    // Compares User.Phone, too, because only a login by password sets LastLoginAccount.
    const bool isOwn = !number.empty() && (number == state.View.LastLoginAccount || number == state.User.Phone);
    if (!isOwn) {
        app.Get<AccountSdkController>().SendSmsCode(number);
    } else {
        const std::string text = app.Get<Accounts::Localization>().Text("cloudsave/change_phonenumber_different");
        app.Get<Accounts::CommonUiUtil>().Toast(text);
    }
}

// Does not close the window, so the player can correct a field and try again.
void CommonPhoneVerifyView::ClickVerifySmsCodeBtn() {
    VerifyPhoneResult.Raise({phone->Text(), password->Text(), code->Text()});
}

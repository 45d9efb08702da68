#pragma once

#include <string>

#include "engine/task/event.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/accounts/account_term.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Asks for a phone number, the code sent to that number, and the password. Raises VerifyPhoneResult with all three.
class CommonPhoneVerifyView : public EUIBaseView {
public:
    struct Typed {
        std::string phone, password, code;
    };
    Event<Typed> VerifyPhoneResult;

    // `term` is the key of a text. SetGuideText also makes the guide visible.
    CommonPhoneVerifyView& SetTitleText(std::string term);
    CommonPhoneVerifyView& SetGuideText(std::string term, std::string argument = "");
    CommonPhoneVerifyView& HideGuideText();
    CommonPhoneVerifyView& SetTitleGa(const Ref<Object>& picture);  // Hides the other two pictures.

    Ref<Object> changePicture, bindPicture, securityPicture;
    Ref<AccountTerm> title, guide;
    Ref<InputField> phone, code, password;

    void ClickExitBtn();
    void ClickSendSmsBtn();
    void ClickVerifySmsCodeBtn();

    RECORD_OF_BASE(CommonPhoneVerifyView, EUIBaseView, changePicture, bindPicture, securityPicture, title, guide, phone,
                   code, password)
    HANDLERS(CommonPhoneVerifyView, ClickExitBtn, ClickSendSmsBtn, ClickVerifySmsCodeBtn)
};

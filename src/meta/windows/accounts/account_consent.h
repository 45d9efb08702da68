#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Hides its ConsentToggle unless the distribution asks for consent to its privacy policy, which its link opens.
class AccountConsent : public Component {
public:
    void ShowPrivacyPolicy();

    HANDLERS(AccountConsent, ShowPrivacyPolicy)

private:
    void Created() override;
};

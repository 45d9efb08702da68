#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Hides its ConsentToggle unless the distribution requires consent to its privacy policy. A link opens the policy.
class AccountConsent : public Component {
public:
    void ShowPrivacyPolicy();

    HANDLERS(AccountConsent, ShowPrivacyPolicy)

private:
    void Created() override;
};

#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Belongs on a ConsentToggle. Hides the toggle if the distribution has no privacy policy.
class AccountConsent : public Component {
public:
    void ShowPrivacyPolicy();

    HANDLERS(AccountConsent, ShowPrivacyPolicy)

private:
    void Created() override;
};

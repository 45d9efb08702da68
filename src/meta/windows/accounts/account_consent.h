#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// Beside a ConsentToggle: it is there only where the distribution asks for the player's consent to its privacy policy,
// and leads to that.
class AccountConsent : public Component {
public:
    void ShowPrivacyPolicy();

    HANDLERS(AccountConsent, ShowPrivacyPolicy)

private:
    void Created() override;
};

#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/windows/accounts/account_consent.h"
#include "meta/windows/accounts/account_term.h"
#include "meta/windows/accounts/common_phone_verify_view.h"
#include "meta/windows/accounts/login_window.h"
#include "meta/windows/accounts/phone_registe_view.h"

void RegisterAccountWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AccountConsent,         //
                AccountTerm,            //
                CommonPhoneVerifyView,  //
                LoginWindow,            //
                PhoneRegisteView>(components, handlers);
}

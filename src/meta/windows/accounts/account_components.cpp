#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/windows/accounts/account_change_password_view.h"
#include "meta/windows/accounts/account_consent.h"
#include "meta/windows/accounts/account_dropdown.h"
#include "meta/windows/accounts/account_information_row.h"
#include "meta/windows/accounts/account_information_view.h"
#include "meta/windows/accounts/account_login_view.h"
#include "meta/windows/accounts/account_term.h"
#include "meta/windows/accounts/change_email_view.h"
#include "meta/windows/accounts/cloud_save_info_view.h"
#include "meta/windows/accounts/common_phone_verify_view.h"
#include "meta/windows/accounts/email_login_registe_view.h"
#include "meta/windows/accounts/login_window.h"
#include "meta/windows/accounts/phone_registe_view.h"
#include "meta/windows/accounts/t3_logo.h"

void RegisterAccountWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AccountChangePasswordView, AccountConsent, AccountDropdown, AccountInformationRow,
                AccountInformationView, AccountLoginView, AccountTerm, ChangeEmailView, CloudSaveInfoView,
                CommonPhoneVerifyView, DropDownItemRemove, EmailLoginRegisteView, LoginWindow, PasswordLoginView,
                PhoneRegisteView, T3Logo>(components, handlers);
}

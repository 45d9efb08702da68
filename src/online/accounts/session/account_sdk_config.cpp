#include "online/accounts/session/account_sdk_config.h"

#include <algorithm>

AccountSdkConfigBuilder& AccountSdkConfigBuilder::Run(const Action& adjust) {
    adjust(*this);
    return *this;
}

AccountSdkConfigBuilder& AccountSdkConfigBuilder::UsePasswordAuthAccountType(PasswordAuthAccountType type) {
    if (!Config.Distro.GetPasswordAuth()) return *this;
    PasswordAuthGrantType& grant =
        std::ranges::find_if(*Config.Distro.GrantTypes, &GrantType::IsPasswordAuth)->Password;
    grant.AllowLogin = grant.AllowRegister.AccountType = type;
    return SetEditable(type, EditableKind::Always);
}

AccountSdkConfigBuilder& AccountSdkConfigBuilder::DisableProfileFieldByPasswordAccountType(
    PasswordAuthAccountType type) {
    return SetEditable(type, EditableKind::Never);
}

AccountSdkConfigBuilder& AccountSdkConfigBuilder::UseComplexPasswordCheck(bool use) {
    Config.Distro.AdditionalRules.UseComplexPasswordCheck = use;
    return *this;
}

AccountSdkConfigBuilder& AccountSdkConfigBuilder::SetEditable(PasswordAuthAccountType field, EditableKind editable) {
    if (field == PasswordAuthAccountType::Phone) Config.Distro.Profiles.Phone.Editable = editable;
    if (field == PasswordAuthAccountType::Email) Config.Distro.Profiles.Email.Editable = editable;
    return *this;
}

#include "meta/windows/accounts/account_actions.h"

#include "online/accounts/session/account_state_manager.h"

AccountActions AccountActions::Of(const AccountStateManager& accounts, bool isOfChannel) {
    const Profiles& profiles = accounts.Config.Distro.Profiles;
    const Accounts::User& user = accounts.State.User;
    const bool isGuest = accounts.State.Session.LoginBy == UniversalSdkType::Guest;
    const auto allows = [&](const ProfileField& field, UniversalSdkType kind) {
        if (isOfChannel) return field.ChannelAllowed;
        return accounts.AcceptRegisterType(kind) && field.Editable == EditableKind::Always;
    };
    const auto canBind = [&](const ProfileField& field, UniversalSdkType kind, const auto& identity) {
        return accounts.AcceptLoginType(kind) && identity.value_or("").empty() &&
               field.Editable == EditableKind::Always && accounts.Events.GetLegencyAvailable();
    };
    const bool mayChangePhone = allows(profiles.Phone, UniversalSdkType::Phone);
    return {
        .changeEmail = allows(profiles.Email, UniversalSdkType::Email) && !user.IsEmailValidated && !isGuest,
        .changePhone = mayChangePhone && !user.Phone.empty(),
        .bindPhone = mayChangePhone && user.Phone.empty(),
        .bindApple = canBind(profiles.Apple, UniversalSdkType::Apple, user.Apple ? user.Apple->Sub : std::nullopt),
        .bindGoogle = canBind(profiles.Google, UniversalSdkType::Google,
                              user.GooglePlay ? user.GooglePlay->OpenId : std::nullopt),
        .resetPassword = !user.Phone.empty() || !user.Email.empty(),
        .logOut = isOfChannel ? profiles.LogOut.ChannelAllowed : profiles.LogOut.Editable != EditableKind::Never,
    };
}

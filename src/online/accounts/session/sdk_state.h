#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "online/accounts/clients/user_auth_messages.h"

namespace Accounts {

// The signed-in player's account. After a refused login, it may describe a ban.
struct User {
    // Throws if the reply has no user.
    static User From(const UserAuthService::LoginReply& reply);
    static User From(const UserAuthService::UserProfile& profile, const UserAuthService::Player& player,
                     const std::optional<UserAuthService::LegacyGateway>& gateway = {});

    int64_t Id = 0;
    DateTimeOffset CreatedAt;
    std::string AccountName, Email, Phone;
    bool IsEmailValidated = false;
    std::optional<UserAuthService::GooglePlayProfile> GooglePlay;
    std::optional<UserAuthService::AppleProfile> Apple;
    UserAuthService::AppleGameCenterProfile AppleGameCenter;
    std::optional<UserAuthService::NativeUserInfo> NativeUserInfo;
    std::optional<UserAuthService::LegacyGateway> LegacyGateway;
    int64_t PlayerId = 0;  // The user's id at the game's backend.
    bool BetaAccess = false;
    bool Banned = false;
    int64_t RemainingBanTime = 0;  // In seconds; -1 when the service did not say.
    bool IsNewUser = false;

    // The saved names begin with a capital letter.
    RECORD(User, Named(Id, "Id"), Named(CreatedAt, "CreatedAt"), Named(AccountName, "AccountName"),
           Named(Email, "Email"), Named(Phone, "Phone"), Named(IsEmailValidated, "IsEmailValidated"),
           Named(GooglePlay, "GooglePlay"), Named(Apple, "Apple"), Named(AppleGameCenter, "AppleGameCenter"),
           Named(NativeUserInfo, "NativeUserInfo"), Named(LegacyGateway, "LegacyGateway"), Named(PlayerId, "PlayerId"),
           Named(BetaAccess, "BetaAccess"), Named(Banned, "Banned"), Named(RemainingBanTime, "RemainingBanTime"),
           Named(IsNewUser, "IsNewUser"))
};

struct Session {
    static Session From(const UserAuthService::SessionInfoLite& session);

    // Whether the text is not empty, and harmless in a header and in a script.
    static bool IsToken(std::string_view text);

    std::string Token;
    DateTimeOffset Expire;
    UniversalSdkType LoginBy{};
};

}  // namespace Accounts

// Writes LoginBy as a number instead of a name.
template <>
struct JsonForm<Accounts::Session> {
    static void Write(JsonWriter& json, const Accounts::Session& session);
    static void Read(JsonReader& json, Accounts::Session& session);
};

enum class LoginStatus { UnLogin, LoggedIn, Logining, RegisteSuccess, Registing, ChangeAccountBind, Banned, Invalid };

// The distribution's settings for the login screens, and the account of the last password login.
struct SdkLoginView {
    enum class LoginPlane { PhoneOrEmail, EmailOnly };
    enum class RegisterPlane { Phone, Email };

    LoginPlane LoginPlaneType{};
    RegisterPlane RegisterPlaneType{};
    bool Closable = true;
    std::string LastLoginAccount;
};

struct SdkState {
    std::string UniqueId;  // The device's id.
    LoginStatus Status = LoginStatus::UnLogin;
    UniversalSdkType CurrentLoginType{};
    Accounts::User User;
    Accounts::Session Session;
    SdkLoginView View;
};

struct GrantInfo {
    UniversalSdkType LoginBy{};
    std::string OpenId;
};

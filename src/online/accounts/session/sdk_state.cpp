/*
 * Converts replies of the account service into the User and Session that the game keeps, and
 * stores a Session as JSON through a helper record. Optional parts of a reply become empty or
 * default values, except the user profile, which must be there.
 */
#include "online/accounts/session/sdk_state.h"

#include "engine/base/log.h"

namespace {

// Kind lets writing use a plain int and reading the enum, while both share the same field names.
// Renaming a field here would make saved sessions unreadable.
template <typename Kind>
struct StoredSession {
    std::string Token;
    DateTimeOffset Expire;
    Kind LoginBy{};
    RECORD(StoredSession, Named(Token, "Token"), Named(Expire, "Expire"), Named(LoginBy, "LoginBy"))
};

}  // namespace

namespace Accounts {

User User::From(const UserAuthService::LoginReply& reply) {
    // Throws std::bad_optional_access if the reply has no user.
    const UserAuthService::UserProfile& profile = reply.User.value();
    const UserAuthService::Player player = reply.Player.value_or(UserAuthService::Player());
    // Banned and RemainingBanTime are not set here and keep their defaults, false and 0.
    return {.Id = profile.Id,
            .CreatedAt = DateTimeOffset::FromUnixSeconds(profile.CreatedAt),
            .AccountName = profile.AccountName.value_or(""),
            .Email = profile.Email.value_or(""),
            .Phone = profile.Phone.value_or(""),
            .IsEmailValidated = profile.IsEmailValidated,
            .GooglePlay = profile.GooglePlay,
            .Apple = profile.Apple,
            .AppleGameCenter = profile.AppleGameCenter,
            .NativeUserInfo = reply.NativeUser,
            .LegacyGateway = reply.LegacyGateway,
            .PlayerId = player.Id,
            .BetaAccess = player.BetaAccess,
            .IsNewUser = reply.IsNewUser};
}

User User::From(const UserAuthService::UserProfile& profile, const UserAuthService::Player& player,
                const std::optional<UserAuthService::LegacyGateway>& gateway) {
    LogInfo("[nativeUserInfo] call StateManager.Login from login reply, nativeUserInfo is null");
    return From({.User = profile, .Player = player, .LegacyGateway = gateway});
}

Session Session::From(const UserAuthService::SessionInfoLite& session) {
    // LoginBy keeps its default, so the caller has to fill it in. A missing token becomes an empty
    // one, which IsToken rejects.
    return {session.Token.value_or(""), DateTimeOffset::FromUnixSeconds(session.Expire)};
}

bool Session::IsToken(std::string_view text) {
    constexpr std::string_view Allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~+/=";
    // A single character outside the list, such as a space, a quote or a line break, makes the
    // answer false.
    return !text.empty() && text.find_first_not_of(Allowed) == text.npos;
}

}  // namespace Accounts

void JsonForm<Accounts::Session>::Write(JsonWriter& json, const Accounts::Session& session) {
    WriteValue(json, StoredSession<int>{session.Token, session.Expire, int(session.LoginBy)});
}

void JsonForm<Accounts::Session>::Read(JsonReader& json, Accounts::Session& session) {
    StoredSession<UniversalSdkType> stored;
    ReadValue(json, stored);
    session = {stored.Token, stored.Expire, stored.LoginBy};
}

#include "engine/text/strings.h"
#include "online/services/error_messages.h"
#include "server/accounts/account_routes.h"
#include "server/accounts/identities.h"
#include "server/accounts/links.h"
#include "server/accounts/passwords.h"
#include "server/accounts/sessions.h"
#include "server/calls/secrets.h"

namespace UserAuthService {
namespace {

// Finds the guest account that this device has just made. The device logs in again if it missed the first reply.
std::optional<int64_t> GuestJustMadeBy(ServerCall& call, const std::string& device) {
    constexpr int64_t SecondsToRepeat = 10 * 60;  // Short, because the device's id is no secret.
    constexpr int MostIdentities = 20;
    return call.db.One<int64_t>(
        "SELECT player FROM accounts WHERE device_digest = ? AND abs(created_at - ?) < ? "
        "AND (SELECT COUNT(*) FROM identities WHERE player = accounts.player) < ? ORDER BY created_at DESC",
        DigestOfSecret(device), call.now, SecondsToRepeat, MostIdentities);
}

// Only for the server inside the game, which other machines cannot reach. There, the device's id is proof enough for a
// guest whose game has lost his own id. Finds the newest account, even if the clock was set back since then.
std::optional<int64_t> LastGuestOf(ServerCall& call, const std::string& device) {
    return call.db.One<int64_t>("SELECT player FROM accounts WHERE device_digest = ? ORDER BY player DESC",
                                DigestOfSecret(device));
}

int64_t CreateGuest(ServerCall& call, const std::string& device) {
    constexpr int64_t SecondsToBegin = 30 * SecondsInADay;
    const int64_t player = CreateAccount(call);
    const auto digest = device.empty() ? std::nullopt : std::optional(DigestOfSecret(device));
    call.db.Run("UPDATE accounts SET device_digest = ?, unused_until = ? WHERE player = ?", digest,
                call.now + SecondsToBegin, player);
    return player;
}

// An unknown id gets a new account, or the device's last account if the server runs inside the game. A refusal would
// lock the player out, because the game never drops its id. The new account keeps the id: if the operator has gone back
// to an old backup, and then returns to the newer database, the id still opens the former account there.
LoginReply LogInAsGuest(ServerCall& call, GuestCredential guest) {
    std::optional<int64_t> player = FindPlayer(call, ChannelIdentity::OfGuest(guest.guestId));
    bool isNew = false;
    if (!player) {
        if (!call.site.isForFriends)
            player = LastGuestOf(call, guest.UniqueId);
        else if (guest.guestId.empty())
            player = GuestJustMadeBy(call, guest.UniqueId);
        isNew = !player;
        if (isNew) player = CreateGuest(call, guest.UniqueId);
        const std::string newId = NewSecret(16);
        if (guest.guestId.size() < newId.size()) guest.guestId = newId;  // Others could guess a short one.
        AddIdentity(call, *player, ChannelIdentity::OfGuest(guest.guestId));
    }
    LoginReply reply = OpenSession(call, *player);
    reply.NativeUser = {UniversalSdkType::Guest, guest.guestId};
    reply.IsNewUser = isNew;
    return reply;
}

LoginReply LogInByPassword(ServerCall& call, const std::optional<std::string>& account,
                           const std::optional<std::string>& password) {
    if (!account || !password) throw Refusal::Invalid("an account and a password are needed");
    const std::optional<int64_t> player = FindPlayer(call, Miscs::ToLower(*account));
    if (!player) throw Refusal(CommonErrorCodes::NOT_FOUND, "no such account");
    if (!IsRightPassword(call, *player, *password)) throw Refusal(LoginErrorKind::Unauthenticated, "wrong password");
    return OpenSession(call, *player);
}

LoginReply LogInByPlatform(ServerCall& call, const ChannelIdentity& identity) {
    const std::optional<int64_t> known = FindPlayer(call, identity);
    const int64_t player = known ? *known : CreateAccount(call);
    if (!known) AddIdentity(call, player, identity);
    LoginReply reply = OpenSession(call, player);
    reply.NativeUser = {identity.kind, identity.OpenId()};
    reply.IsNewUser = !known;
    return reply;
}

LoginReply LogIn(ServerCall& call, const LoginArgs& args) {
    switch (args.LoginType) {
        case UniversalSdkType::Guest:
            if (!args.Credential) throw Refusal::Invalid("a credential is needed");
            return LogInAsGuest(call, ReadSent<GuestCredential>(*args.Credential));
        case UniversalSdkType::AccountName:
        case UniversalSdkType::Phone:
        case UniversalSdkType::Email:
            return LogInByPassword(call, args.Account, args.Password);
        default:
            return LogInByPlatform(call, ChannelIdentity::OfCredential(args.LoginType, args.Credential));
    }
}

LoginReply LogInByGooglePlay(ServerCall& call, const GooglePlayLoginArgs& args) {
    return LogInByPlatform(call, ChannelIdentity::OfToken(UniversalSdkType::Google, args.Token));
}

void Reactivate(ServerCall& call, const CancelDeactivationRequestArgs& args) {
    DeleteDueAccounts(call.db, call.now);
    const auto change = TakeParkedChange(call, LinkPurpose::Reactivation, args.DeactivationToken.value_or(""));
    if (!change) throw Refusal::Invalid("the token is unknown or has expired");
    call.db.Run("UPDATE accounts SET deletion_asked_at = NULL WHERE player = ?", change->player);
    call.db.Run("DELETE FROM links WHERE player = ? AND purpose = ?", change->player, LinkPurpose::Reactivation);
}

}  // namespace
}  // namespace UserAuthService

void AddLoginRoutes(Routes& routes) {
    using namespace UserAuthService;
    routes.Open(Login, LogIn);
    routes.Open(Password, [](ServerCall& call, const PasswordLogin& args) {
        return LogInByPassword(call, args.Account, args.Password);
    });
    routes.Open(GooglePlayLogin, LogInByGooglePlay);
    routes.Open(GooglePlay, LogInByGooglePlay);
    routes.Open(CancelDeactivationRequest, Reactivate);
}

#include "online/accounts/clients/user_profile_messages.h"
#include "server/accounts/account_routes.h"
#include "server/accounts/identities.h"
#include "server/accounts/passwords.h"
#include "server/accounts/sessions.h"
#include "server/accounts/verification_codes.h"
#include "server/calls/secrets.h"

namespace UserAuthService {
namespace {

enum class UpdateError { WrongCode = 4, WrongPassword = 5, Taken = 8 };
enum class BindingError { AlreadyExists = 0 };

LogoutReply EndSession(PlayerCall& call) {
    call.db.Run("DELETE FROM sessions WHERE digest = ?", DigestOfSecret(call.token));
    return {};
}

LoginReply UpdateAccount(PlayerCall& call, const EditUserProfileArgs& args) {
    if (!args.UpdateInput || !args.DoubleCheck) throw Refusal::Invalid("a change and its proof are needed");
    std::optional<std::string> phone, email, hash;
    if (args.UpdateInput->Phone) phone = CheckedPhone(*args.UpdateInput->Phone);
    if (args.UpdateInput->Email) email = CheckedEmail(*args.UpdateInput->Email);
    if (phone && email) throw Refusal::Invalid("one code cannot prove a number and an address");
    if (args.UpdateInput->Password) hash = HashNewPassword(call, *args.UpdateInput->Password);
    const std::optional<std::string>& contact = phone ? phone : email;
    if (!contact && !hash) throw Refusal::Invalid("nothing to change");

    if (!IsRightPassword(call, call.player, args.DoubleCheck->Password.value_or("")))
        throw Refusal(UpdateError::WrongPassword, "wrong password");
    const std::optional<int64_t> owner = contact ? FindPlayer(call, *contact) : std::nullopt;
    if (owner && owner != call.player) throw Refusal(UpdateError::Taken, "it is taken");
    // No code is needed if the contact is the player's already: his game has missed the reply to the same change.
    if (contact && !owner && !TakeCode(call, *contact, args.DoubleCheck->VerificationCode.value_or("")))
        throw Refusal(UpdateError::WrongCode, "wrong code");

    call.db.Run("UPDATE accounts SET phone = coalesce(?, phone), email = coalesce(?, email) WHERE player = ?", phone,
                email, call.player);
    if (hash) SetPassword(call, call.player, *hash, DigestOfSecret(call.token));
    return RenewSession(call);
}

InspectResult InspectIdentity(ServerCall& call, const ChannelIdentity& identity) {
    return {FindPlayer(call, identity).has_value()};
}

// Binds an identity to the caller's account. Refuses another account's identity, and a second one of the same platform.
UserProfile BindIdentity(PlayerCall& call, const ChannelIdentity& identity) {
    const std::optional<int64_t> owner = FindPlayer(call, identity);
    if (owner != call.player) {
        if (owner || FindIdentity(call, call.player, identity.kind))
            throw Refusal(BindingError::AlreadyExists, "one of the two is bound already");
        AddIdentity(call, call.player, identity);
    }
    return DescribeUser(call, call.player);
}

ChannelIdentity IdentityOf(const GooglePlayLoginArgs& args) {
    return ChannelIdentity::OfToken(UniversalSdkType::Google, args.Token);
}

ChannelIdentity IdentityOf(const AppleLogin& args) {
    return ChannelIdentity::OfToken(UniversalSdkType::Apple, args.IdentityToken);
}

ChannelIdentity IdentityOf(const InspectArgs& args) {
    return ChannelIdentity::OfCredential(args.InspectType, args.Credential);
}

ChannelIdentity IdentityOf(const BindArgs& args) {
    return ChannelIdentity::OfCredential(args.BindType, args.Credential);
}

}  // namespace
}  // namespace UserAuthService

void AddProfileRoutes(Routes& routes) {
    using namespace UserAuthService;
    routes.SignedIn(Logout, EndSession);
    routes.SignedIn(GetUserProfile, [](PlayerCall& call, const auto&) { return RenewSession(call); });
    routes.SignedIn(UpdatePasswordAuthInfo, UpdateAccount);

    const auto inspect = [](PlayerCall& call, const auto& args) { return InspectIdentity(call, IdentityOf(args)); };
    routes.SignedIn(Inspect, inspect);
    routes.SignedIn(InspectWithGooglePlay, inspect);
    routes.SignedIn(InspectWithAppleId, inspect);

    const auto bind = [](PlayerCall& call, const auto& args) { return BindIdentity(call, IdentityOf(args)); };
    routes.SignedIn(Bind, bind);
    routes.SignedIn(BindingWithGooglePlay,
                    [bind](PlayerCall& call, const auto& args) { return bind(call, args).GooglePlay.value(); });
    routes.SignedIn(BindingWithAppleId,
                    [bind](PlayerCall& call, const auto& args) { return bind(call, args).Apple.value(); });
}

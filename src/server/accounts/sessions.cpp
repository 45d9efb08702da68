#include "server/accounts/sessions.h"

#include <fmt/format.h>

#include "server/accounts/account_row.h"
#include "server/accounts/identities.h"
#include "server/accounts/links.h"
#include "server/calls/refusal.h"
#include "server/calls/secrets.h"

using UserAuthService::LoginErrorKind;
using UserAuthService::LoginReply;
using UserAuthService::UserProfile;

namespace {

constexpr int64_t SecondsOfASession = 30 * SecondsInADay;
constexpr int MostSessions = 20;  // Per player. If there are more, the session that was renewed longest ago ends.

void RefuseIfBanned(ServerCall& call, const AccountRow& account) {
    if (account.bannedUntil <= call.now) return;
    const std::string reason = account.banReason.value_or("");
    const int64_t secondsLeft = account.bannedUntil - call.now, daysLeft = (secondsLeft - 1) / SecondsInADay + 1;
    throw Refusal(LoginErrorKind::PlayerHasBeenBanned, "the account is banned",
                  {{"timeLeft", std::to_string(secondsLeft)},
                   {"uid", std::to_string(account.UserId())},
                   {"reason", reason},
                   {"localizedDetail", fmt::format(fmt::runtime(call.Text("banned")), daysLeft, reason)}});
}

void RefuseIfBeingDeleted(ServerCall& call, const AccountRow& account) {
    if (!account.deletionAskedAt) return;
    call.db.Run("DELETE FROM links WHERE player = ? AND purpose = ?", account.player, LinkPurpose::Reactivation);
    const std::string token = ParkChange(call, {.purpose = LinkPurpose::Reactivation, .player = account.player});
    call.db.Commit();  // Otherwise the refusal would undo the new link.
    throw Refusal(LoginErrorKind::AccountDeactivating, "the account is being deleted",
                  {{"cancelDeactivationToken", token}});
}

void NoteAddress(ServerCall& call, int64_t player) {
    call.db.Run("DELETE FROM addresses WHERE seen_at <= ?", call.now - SecondsOfASession);
    call.db.Run("REPLACE INTO addresses (player, address, seen_at) VALUES (?, ?, ?)", player,
                call.request.callersNetwork, call.now);
}

LoginReply DescribeSession(ServerCall& call, int64_t player, const std::string& token) {
    const UserProfile user = DescribeUser(call, player);
    return {.Session = UserAuthService::SessionInfoLite{user.Id, token, call.now + SecondsOfASession},
            .User = user,
            .Player = UserAuthService::Player{.Id = player, .BetaAccess = true}};
}

}  // namespace

LoginReply OpenSession(ServerCall& call, int64_t player) {
    const AccountRow account = ReadAccount(call, player);
    RefuseIfBanned(call, account);
    RefuseIfBeingDeleted(call, account);

    const std::string token = NewSecret();
    call.db.Run("DELETE FROM sessions WHERE expires_at <= ?", call.now);
    call.db.Run(
        "DELETE FROM sessions WHERE digest IN "
        "(SELECT digest FROM sessions WHERE player = ? ORDER BY expires_at DESC LIMIT -1 OFFSET ?)",
        player, MostSessions - 1);
    call.db.Run("INSERT INTO sessions (digest, player, expires_at) VALUES (?, ?, ?)", DigestOfSecret(token), player,
                call.now + SecondsOfASession);
    NoteAddress(call, player);
    return DescribeSession(call, player, token);
}

void Authenticate(PlayerCall& call, std::string_view token) {
    const std::string digest = DigestOfSecret(token);
    const auto player =
        call.db.One<int64_t>("SELECT player FROM sessions WHERE digest = ? AND expires_at > ?", digest, call.now);
    if (!player) throw Refusal::NotSignedIn();
    RefuseIfBanned(call, ReadAccount(call, *player));
    call.player = *player;
    call.token = token;
}

LoginReply RenewSession(PlayerCall& call) {
    if (call.db.Run("UPDATE sessions SET expires_at = ?1 WHERE digest = ?2 AND expires_at <> ?1",
                    call.now + SecondsOfASession, DigestOfSecret(call.token))) {
        NoteAddress(call, call.player);
        DeleteDueAccounts(call.db, call.now);
    }
    return DescribeSession(call, call.player, call.token);
}

bool HasSignedInFromHere(ServerCall& call, int64_t player) {
    return call.db.Any("SELECT 1 FROM addresses WHERE player = ? AND address = ? AND seen_at > ?", player,
                       call.request.callersNetwork, call.now - SecondsOfASession);
}

UserProfile DescribeUser(ServerCall& call, int64_t player) {
    const AccountRow account = ReadAccount(call, player);
    UserProfile user{.Id = account.UserId(),
                     .CreatedAt = account.createdAt,
                     .Email = account.email,
                     .Phone = account.phone,
                     .IsEmailValidated = account.email.has_value()};  // Only validated addresses are stored.
    if (const auto google = FindIdentity(call, player, UniversalSdkType::Google)) user.GooglePlay = {google->OpenId()};
    if (const auto apple = FindIdentity(call, player, UniversalSdkType::Apple)) user.Apple = {apple->OpenId()};
    return user;
}

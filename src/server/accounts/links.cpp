#include "server/accounts/links.h"

#include "server/accounts/throttling.h"
#include "server/calls/secrets.h"

std::string ParkChange(ServerCall& call, const ParkedChange& change) {
    constexpr int64_t SecondsOfALink = 60 * 60;
    call.db.Run("DELETE FROM links WHERE expires_at <= ?", call.now);
    const auto fifthEndsAt = call.db.One<int64_t>(
        "SELECT expires_at FROM links WHERE email = ? ORDER BY expires_at DESC LIMIT 1 OFFSET 4", change.email);
    if (fifthEndsAt) RefuseBefore(call, *fifthEndsAt);

    std::string secret = NewSecret();
    call.db.Run(
        "INSERT INTO links (digest, purpose, player, email, password_hash, expires_at) VALUES (?, ?, ?, ?, ?, ?)",
        DigestOfSecret(secret), change.purpose, change.player, change.email, change.passwordHash,
        call.now + SecondsOfALink);
    return secret;
}

std::optional<ParkedChange> TakeParkedChange(ServerCall& call, LinkPurpose purpose, std::string_view secret) {
    return call.db.One<ParkedChange>(
        "DELETE FROM links WHERE digest = ? AND purpose = ? AND expires_at > ? "
        "RETURNING purpose, player, email, password_hash",
        DigestOfSecret(secret), purpose, call.now);
}

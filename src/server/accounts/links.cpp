#include "server/accounts/links.h"

#include "server/calls/secrets.h"

std::string ParkChange(ServerCall& call, const ParkedChange& change) {
    constexpr int64_t SecondsOfALink = 60 * 60;
    call.db.Run("DELETE FROM links WHERE expires_at <= ?", call.now);
    std::string secret = NewSecret();
    call.db.Run(
        "INSERT INTO links (digest, purpose, player, email, password_hash, kept_session, expires_at) "
        "VALUES (?, ?, ?, ?, ?, ?, ?)",
        DigestOfSecret(secret), change.purpose, change.player, change.email, change.passwordHash, change.keptSession,
        call.now + SecondsOfALink);
    return secret;
}

std::optional<ParkedChange> FindParkedChange(ServerCall& call, LinkPurpose purpose, std::string_view secret) {
    return call.db.One<ParkedChange>(
        "SELECT purpose, player, email, password_hash, kept_session FROM links "
        "WHERE digest = ? AND purpose = ? AND expires_at > ?",
        DigestOfSecret(secret), purpose, call.now);
}

std::optional<ParkedChange> TakeParkedChange(ServerCall& call, LinkPurpose purpose, std::string_view secret) {
    std::optional<ParkedChange> change = FindParkedChange(call, purpose, secret);
    if (change) call.db.Run("DELETE FROM links WHERE digest = ?", DigestOfSecret(secret));
    return change;
}

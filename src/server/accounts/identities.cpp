#include "server/accounts/identities.h"

#include "server/accounts/account_row.h"
#include "server/calls/secrets.h"
#include "server/calls/sent_values.h"

namespace {

struct AgentSecrets {
    std::optional<std::string> token, identityToken;
    RECORD(AgentSecrets, token, identityToken)
};

bool IsPlatform(UniversalSdkType kind) {
    using enum UniversalSdkType;
    return kind >= Carrier && kind <= HuaWeiOVS && kind != Guest && EnumName(kind) != std::to_string(int(kind));
}

}  // namespace

ChannelIdentity ChannelIdentity::OfGuest(std::string_view guestId) {
    return {UniversalSdkType::Guest, DigestOfSecret(guestId)};
}

ChannelIdentity ChannelIdentity::OfToken(UniversalSdkType kind, const std::optional<std::string>& token) {
    if (!IsPlatform(kind)) throw Refusal::Invalid("not a platform");
    if (!token || token->empty()) throw Refusal::Invalid("the credential has no token");
    // GooglePlay and Google have the same users.
    return {kind == UniversalSdkType::GooglePlay ? UniversalSdkType::Google : kind, DigestOfSecret(*token)};
}

ChannelIdentity ChannelIdentity::OfCredential(UniversalSdkType kind, const std::optional<std::string>& json) {
    const auto secrets = ReadSent<AgentSecrets>(json.value_or(""));
    return OfToken(kind, secrets.identityToken.value_or("").empty() ? secrets.token : secrets.identityToken);
}

// Ignores identities whose account no longer exists: an operator may have deleted it with `sqlite3`.
std::optional<int64_t> FindPlayer(ServerCall& call, const ChannelIdentity& identity) {
    DeleteDueAccounts(call.db, call.now);
    return call.db.One<int64_t>(
        "SELECT player FROM identities JOIN accounts USING (player) WHERE kind = ? AND digest = ?", identity.kind,
        identity.digest);
}

std::optional<ChannelIdentity> FindIdentity(ServerCall& call, int64_t player, UniversalSdkType kind) {
    return call.db.One<ChannelIdentity>(
        "SELECT kind, digest FROM identities INDEXED BY identities_by_player WHERE player = ? AND kind = ?", player,
        kind);
}

void AddIdentity(ServerCall& call, int64_t player, const ChannelIdentity& identity) {
    call.db.Run("REPLACE INTO identities (kind, digest, player) VALUES (?, ?, ?)", identity.kind, identity.digest,
                player);
}

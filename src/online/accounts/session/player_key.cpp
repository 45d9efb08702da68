/*
 * Builds storage keys from the inside out: for player 7 at server "s1", the name "a" becomes "a_7"
 * and then "s1/a_7". Without service settings, or with an embedded server, the prefix is left out.
 */
#include "online/accounts/session/player_key.h"

#include <fmt/format.h>

#include "online/accounts/session/account_state_manager.h"
#include "online/services/service_settings.h"

std::string PlayerKey(const Scope& scope, std::string_view name) {
    const auto* accounts = scope.Find<AccountStateManager>();
    if (!accounts || !accounts->HasLoggedIn()) return std::string(name);
    return ServerKey(scope, fmt::format("{}_{}", name, accounts->State.User.PlayerId));
}

std::string ServerKey(const Scope& scope, std::string_view name) {
    const auto* server = scope.Find<ServiceSettings>();
    return !server || server->IsEmbedded() ? std::string(name) : fmt::format("{}/{}", server->serverId, name);
}

#include "online/accounts/session/player_key.h"

#include <fmt/format.h>

#include "online/accounts/session/account_state_manager.h"
#include "online/services/service_settings.h"

std::string PlayerKey(const Scope& scope, std::string_view name) {
    const auto* accounts = scope.Find<AccountStateManager>();
    if (!accounts || !accounts->HasLoggedIn()) return std::string(name);
    const std::string key = fmt::format("{}_{}", name, accounts->State.User.PlayerId);
    const auto& server = scope.Need<ServiceSettings>();
    return server.IsEmbedded() ? key : fmt::format("{}/{}", server.serverId, key);
}

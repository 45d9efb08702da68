#pragma once

#include <optional>
#include <string>

#include "online/accounts/session/sdk_state.h"

class SdkCache;

struct SdkStateCache {
    static constexpr JsonDialect Dialect = WireJson;

    std::optional<Accounts::User> User;
    std::optional<Accounts::Session> Session;
    RECORD(SdkStateCache, Named(User, "User"), Named(Session, "Session"))
};

namespace Accounts::Cache {

// Nullopt if the entry is missing or damaged, or has no session token.
std::optional<SdkStateCache> GetSdkStateCache(const SdkCache& cache);
void SaveSdkStateCache(SdkCache& cache, const SdkStateCache& entry);

// Removes the session from the cache's file and its backup. Errors are only logged.
void ClearSdkStateCache(SdkCache& cache);

// Signing out keeps the guest id, because without it the guest could lose his account.
std::string GetGuestId(const SdkCache& cache, const std::string& distroId);
void SaveGuestId(SdkCache& cache, const std::string& distroId, const std::string& guestId);

}  // namespace Accounts::Cache

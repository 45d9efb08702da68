#pragma once

#include <optional>
#include <string>

#include "online/accounts/session/sdk_state.h"

class SdkCache;

// What a login leaves for the next start.
struct SdkStateCache {
    static constexpr JsonDialect Dialect = WireJson;

    std::optional<Accounts::User> User;
    std::optional<Accounts::Session> Session;
    RECORD(SdkStateCache, Named(User, "User"), Named(Session, "Session"))
};

// The entries of the accounts in the cache of one server.
namespace Accounts::Cache {

// Nullopt also for an entry that is damaged or has no session with a token.
std::optional<SdkStateCache> GetSdkStateCache(const SdkCache& cache);
void SaveSdkStateCache(SdkCache& cache, const SdkStateCache& entry);

// Afterwards nothing on the disk can sign the player in again. Where the disk refuses, that is logged.
void ClearSdkStateCache(SdkCache& cache);

// A guest's only proof. It is never removed, and a new one is on the disk at once. Where the disk refuses,
// that is logged, and the cache tries again later.
std::string GetGuestId(const SdkCache& cache, const std::string& distroId);
void SaveGuestId(SdkCache& cache, const std::string& distroId, const std::string& guestId);

}  // namespace Accounts::Cache

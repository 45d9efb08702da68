#include "online/accounts/session/account_cache.h"

#include "engine/base/guarded.h"
#include "online/platform/kit/storage/sdk_cache.h"

namespace Accounts::Cache {
namespace {

constexpr std::string_view StateTag = "SdkStateCache";

std::string GuestTag(const std::string& distroId) { return "GUEST_ID#" + distroId; }

}  // namespace

std::optional<SdkStateCache> GetSdkStateCache(const SdkCache& cache) {
    std::optional<SdkStateCache> entry = cache.GetObject<SdkStateCache>(StateTag);
    if (!entry || !entry->Session || !Session::IsToken(entry->Session->Token)) return std::nullopt;
    return entry;
}

void SaveSdkStateCache(SdkCache& cache, const SdkStateCache& entry) {
    const std::optional<SdkStateCache> before = GetSdkStateCache(cache);
    const bool isSamePlayers = before && before->User && entry.User && before->User->Id == entry.User->Id;
    if (before && !isSamePlayers) ClearSdkStateCache(cache);  // Removes the old session from the backup file, too.
    cache.SaveObject(StateTag, entry);
}

void ClearSdkStateCache(SdkCache& cache) {
    Guarded("The session stays on the disk", [&] { cache.DeleteForGood(StateTag); });
}

std::string GetGuestId(const SdkCache& cache, const std::string& distroId) {
    return cache.GetString(GuestTag(distroId));
}

void SaveGuestId(SdkCache& cache, const std::string& distroId, const std::string& guestId) {
    if (guestId == GetGuestId(cache, distroId)) return;
    cache.SetString(GuestTag(distroId), guestId);
    Guarded("The guest id is not saved", [&] { cache.Flush(); });
}

}  // namespace Accounts::Cache

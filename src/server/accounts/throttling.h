#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <string>

#include "server/calls/refusal.h"
#include "server/calls/server_call.h"

// For callers that come too often. At a sign-in the game shows the server's text; elsewhere it only says that the
// error is unknown.
inline void RefuseFor(const ServerCall& call, int64_t seconds) {
    if (seconds <= 0) return;
    throw Refusal(UserAuthService::LoginErrorKind::LoginAttemptThrottled, "too many tries",
                  {{"localizedDetail", fmt::format(fmt::runtime(call.Text("too_often")), seconds)}});
}

// Refuses when the quota of this key is used up.
inline void Spend(const ServerCall& call, Quota& quota, const std::string& key) {
    RefuseFor(call, quota.Take(key, call.now));
}

#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <string>

#include "server/calls/refusal.h"
#include "server/calls/server_call.h"

// Refuses the call, and tells the caller how many seconds to wait. Does nothing if `seconds` is 0.
inline void RefuseFor(const ServerCall& call, int64_t seconds) {
    if (seconds <= 0) return;
    throw Refusal(UserAuthService::LoginErrorKind::LoginAttemptThrottled, "too many tries",
                  {{"localizedDetail", fmt::format(fmt::runtime(call.Text("too_often")), seconds)}});
}

inline void Spend(const ServerCall& call, Quota& quota, const std::string& key) {
    RefuseFor(call, quota.Take(key, call.now));
}

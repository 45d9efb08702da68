#pragma once

#include <fmt/format.h>

#include <cstdint>

#include "server/calls/refusal.h"
#include "server/calls/server_call.h"

// For who comes too often. The game has no text of its own for this refusal, and shows the server's.
inline void RefuseBefore(const ServerCall& call, int64_t allowedAt) {
    if (call.now >= allowedAt) return;
    throw Refusal(UserAuthService::LoginErrorKind::LoginAttemptThrottled, "too many tries",
                  {{"localizedDetail", fmt::format(fmt::runtime(call.Text("too_often")), allowedAt - call.now)}});
}

#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "online/platform/kit/config/sdk_types.h"
#include "server/calls/server_call.h"

// A player's identity: a guest, or the user of a platform. The server does not ask the platform who a user is. Only the
// secret (a guest's id or a platform's token) proves an identity; a "uid" in a request is never trusted.
struct ChannelIdentity {
    UniversalSdkType kind{};
    std::string digest;

    static ChannelIdentity OfGuest(std::string_view guestId);

    // Make an identity from a platform's token, or from JSON that contains the token. Both refuse a missing token, and
    // a kind that is no platform.
    static ChannelIdentity OfToken(UniversalSdkType kind, const std::optional<std::string>& token);
    static ChannelIdentity OfCredential(UniversalSdkType kind, const std::optional<std::string>& json);

    // Safe to show: nobody can sign in with it.
    std::string OpenId() const { return digest.substr(0, 32); }

    RECORD(ChannelIdentity, kind, digest)
};

std::optional<int64_t> FindPlayer(ServerCall& call, const ChannelIdentity& identity);
std::optional<ChannelIdentity> FindIdentity(ServerCall& call, int64_t player, UniversalSdkType kind);
void AddIdentity(ServerCall& call, int64_t player, const ChannelIdentity& identity);

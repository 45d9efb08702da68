#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "online/platform/kit/config/sdk_types.h"
#include "server/calls/server_call.h"

// Identifies a guest, or the user of a platform, by his secret.
struct ChannelIdentity {
    UniversalSdkType kind{};
    std::string digest;  // The digest of the secret, which is a guest's id or a platform's token.

    static ChannelIdentity OfGuest(std::string_view guestId);

    // Refuses a missing token, and a kind that is no platform.
    static ChannelIdentity OfToken(UniversalSdkType kind, const std::optional<std::string>& token);

    // Like OfToken, but takes JSON that contains the token.
    static ChannelIdentity OfCredential(UniversalSdkType kind, const std::optional<std::string>& json);

    // Safe to show: nobody can sign in with it.
    std::string OpenId() const { return digest.substr(0, 32); }

    RECORD(ChannelIdentity, kind, digest)
};

std::optional<int64_t> FindPlayer(ServerCall& call, const ChannelIdentity& identity);
std::optional<ChannelIdentity> FindIdentity(ServerCall& call, int64_t player, UniversalSdkType kind);
void AddIdentity(ServerCall& call, int64_t player, const ChannelIdentity& identity);

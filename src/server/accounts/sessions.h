#pragma once

#include <cstdint>
#include <string_view>

#include "online/accounts/clients/user_auth_messages.h"
#include "server/calls/server_call.h"

// Signs in a player who has proved his identity. Refuses an account that is banned or being deleted.
UserAuthService::LoginReply OpenSession(ServerCall& call, int64_t player);

// Fills in the call's player. Refuses a token that is unknown or has expired, and a banned player.
void Authenticate(PlayerCall& call, std::string_view token);

// Extends the caller's session to 30 days from now. Its token stays the same.
UserAuthService::LoginReply RenewSession(PlayerCall& call);

// Whether the player has opened or renewed a session from the caller's address in the last 30 days. IPv6 addresses of
// the same network count as equal.
bool HasSignedInFromHere(ServerCall& call, int64_t player);

UserAuthService::UserProfile DescribeUser(ServerCall& call, int64_t player);

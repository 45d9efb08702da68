#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "server/calls/server_call.h"

enum class LinkPurpose { Registration, PasswordReset, Reactivation };  // Kept by their numbers.

// A change that waits for somebody to show its secret: once, and within an hour.
struct ParkedChange {
    LinkPurpose purpose = LinkPurpose::Registration;
    std::optional<int64_t> player;
    std::optional<std::string> email, passwordHash;
    RECORD(ParkedChange, purpose, player, email, passwordHash)
};

// Gives the secret. Refuses when five are waiting for one address.
std::string ParkChange(ServerCall& call, const ParkedChange& change);

std::optional<ParkedChange> TakeParkedChange(ServerCall& call, LinkPurpose purpose, std::string_view secret);

#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "server/calls/server_call.h"

enum class LinkPurpose { Registration, PasswordReset, Reactivation };  // Stored as numbers: never reorder.

// An account change that is made only when its secret is presented. The secret is valid once, for an hour.
struct ParkedChange {
    LinkPurpose purpose = LinkPurpose::Registration;
    std::optional<int64_t> player;
    std::optional<std::string> email, passwordHash;
    std::optional<std::string> keptSession;  // A password reset ends all sessions except the one with this digest.
    RECORD(ParkedChange, purpose, player, email, passwordHash, keptSession)
};

// Stores the change, and returns its secret.
std::string ParkChange(ServerCall& call, const ParkedChange& change);

std::optional<ParkedChange> FindParkedChange(ServerCall& call, LinkPurpose purpose, std::string_view secret);
std::optional<ParkedChange> TakeParkedChange(ServerCall& call, LinkPurpose purpose, std::string_view secret);

#pragma once

#include <optional>

#include "online/backend/room_messages.h"
#include "sim/core/match_setup.h"

class Configurator;

// Returns the setup of a room's match. Nullopt if no map suits the room or the local player is not in `players`.
std::optional<MatchSetup> SetLoadScene(const Configurator& tables, const RoomInfo& room, const MatchResult& players,
                                       int64_t localPlayerId);

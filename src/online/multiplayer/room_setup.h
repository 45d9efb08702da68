#pragma once

#include <optional>

#include "online/backend/room_messages.h"
#include "sim/core/match_setup.h"

class Configurator;

// Makes the setup of a room's match. Every member draws map, land and leader buffs from the room's seed, so all get the
// same. `players` are the room's members as the backend has matched them. Nullopt, with a line in the log, if no map
// suits the room or the local player is missing.
std::optional<MatchSetup> SetLoadScene(const Configurator& tables, const RoomInfo& room, const MatchResult& players,
                                       int64_t localPlayerId);

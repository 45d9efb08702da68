#pragma once

#include <optional>

#include "online/backend/room_messages.h"
#include "sim/core/match_setup.h"

class Configurator;

// The match of a room. Its members draw map, land and leader buffs by the room's seed, each for himself, and come to
// the same. `players` are the room's members as the backend has matched them. Nullopt, with a line in the log, when no
// map suits the room.
std::optional<MatchSetup> SetLoadScene(const Configurator& tables, const RoomInfo& room, const MatchResult& players,
                                       int64_t localPlayerId);

#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "sim/core/match_setup.h"

// Returns the scope of the signed-in account, or `scope` itself if no account is fetched yet.
Scope& PlayerScope(Scope& scope);

// The player's data for the next match. Without an account, he gets the starting cards.
LocalPlayerInfo GetMatchPlayer(Scope& player);

// Adds the local player's daily cards to a room's match.
void AddDailyCardPool(Scope& player, MatchSetup& roomMatch);

// Sets the player of the next match, which must not belong to a room.
Task<> SetMatchPlayer(Scope& player);

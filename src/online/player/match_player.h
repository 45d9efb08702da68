#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "sim/core/match_setup.h"

// The scope of the player: the signed-in account's once it is fetched, otherwise `scope` itself.
Scope& PlayerScope(Scope& scope);

// The player's data for the next match. Without an account, he gets the starting cards.
LocalPlayerInfo GetMatchPlayer(Scope& player);

// Adds the player's daily cards to a room's match. Only his own device needs them.
void AddDailyCardPool(Scope& player, MatchSetup& roomMatch);

// Sets the player of the next match, which must not belong to a room.
Task<> SetMatchPlayer(Scope& player);

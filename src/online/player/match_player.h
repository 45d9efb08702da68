#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "sim/core/match_setup.h"

// Who plays: the scope of the signed-in player, once his account is fetched. Until then, and without an account, it is
// `scope` itself.
Scope& PlayerScope(Scope& scope);

// The player as the next match knows him: with his hero and cards, what he has unlocked, and the cards of the day.
// Without an account he has the cards that everybody begins with.
LocalPlayerInfo GetMatchPlayer(Scope& player);

// Adds to the match of a room what only the player's own device needs: the cards that he is offered today.
void AddDailyCardPool(Scope& player, MatchSetup& roomMatch);

// Tells the LoadingManager who plays the next match without a room, with what he has bought for an endless run.
Task<> SetMatchPlayer(Scope& player);

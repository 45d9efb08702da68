#pragma once

#include "server/backend/player.h"
#include "server/backend/ranks.h"

// Pays the player for the periods that have ended since he played them, once for each, and moves him between the
// divisions. He is told of the last one. Each call begins with it, so that whatever it answers counts that in.
void Settle(Player& player);

// Settles all players for whom it is due, without waiting for their next call.
void SettleAll(const ServerCall& call, const Configurator& tables);

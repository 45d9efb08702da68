#pragma once

#include "server/backend/player.h"
#include "server/backend/ranks.h"

// Pays the player once for each ended ranking period in which he played, and moves him between the divisions. Only the
// last period's result is reported.
void Settle(Player& player);

// Settles all players for whom it is due.
void SettleAll(const ServerCall& call, const Configurator& tables);

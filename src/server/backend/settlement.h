#pragma once

#include "server/backend/player.h"
#include "server/backend/ranks.h"

// Settles each ended ranking period: pays the player, and moves him between the divisions.
void Settle(Player& player);

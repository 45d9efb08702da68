#pragma once

#include "server/calls/routes.h"

// All servers of the game's identity check in one: their address, the time, and packets about a player's identity and
// playing time. Packets about players need a valid token.
void AddRealNameRoutes(Router& router, Routes& routes);

// The same records for programs that ask in JSON.
void AddIdcheckRoutes(Routes& routes);

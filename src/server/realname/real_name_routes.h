#pragma once

#include "server/calls/routes.h"

// Takes the place of all servers of the game's identity check. Tells the game their address and the time, and answers
// packets about a player's identity and playing time. Packets about players need a valid token.
void AddRealNameRoutes(Router& router, Routes& routes);

// Serves the same records to programs that ask in JSON.
void AddIdcheckRoutes(Routes& routes);

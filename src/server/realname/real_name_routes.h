#pragma once

#include "server/calls/routes.h"

// What the game's identity check asks of its servers, all of which are this one: where it is, the time, and packets for
// who the player is and how long he has played. Without a good token those about players are not answered.
void AddRealNameRoutes(Router& router, Routes& routes);

// The records of the identity check, for programs that ask in JSON.
void AddIdcheckRoutes(Routes& routes);

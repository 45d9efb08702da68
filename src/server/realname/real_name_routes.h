#pragma once

#include "server/calls/routes.h"

// Takes the place of all servers of the game's identity check.
void AddRealNameRoutes(Router& router, Routes& routes);

// Serves the same records to programs that ask in JSON.
void AddIdcheckRoutes(Routes& routes);

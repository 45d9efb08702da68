#pragma once

#include "server/calls/routes.h"

// Adds the identity and playing-time checks that the game calls with binary packets.
void AddRealNameRoutes(Router& router, Routes& routes);

// Adds the identity and playing-time checks that other programs can call with JSON.
void AddIdcheckRoutes(Routes& routes);

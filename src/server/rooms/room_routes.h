#pragma once

#include "server/backend/backend_routes.h"
#include "server/rooms/rooms.h"

// Rooms, matchmaking and battles. Their matches run on this UDP port.
void AddRoomRoutes(BackendRoutes& backend, Rooms& rooms, int port);

// Only for a server that was started for tests.
void AddRoomTestRoutes(Routes& routes, Rooms& rooms, int port);

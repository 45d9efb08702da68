#pragma once

#include "server/backend/backend_routes.h"
#include "server/rooms/rooms.h"

// The calls for rooms, matchmaking and battles. `port` is the UDP port of the room server.
void AddRoomRoutes(BackendRoutes& backend, Rooms& rooms, int port);

// Only for a server that was started for tests.
void AddRoomTestRoutes(Routes& routes, Rooms& rooms, int port);

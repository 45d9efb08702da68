#pragma once

#include "online/backend/pandrel_service.h"

// Brings up the platform's side of a desktop and the game's agents, for the server of the app's ServiceSettings. That
// may not be running yet. Doing it again changes nothing.
void StartPlatform(Scope& app);

// Brings up all that is online, after StartPlatform: the facade and its integrations. It sends nothing, and there is no
// login yet. After a failure it can be tried again. Throws FolderInUse when another game uses the server's folder: the
// two would write over each other's session.
Task<PandrelService*> StartServices(Scope& app);

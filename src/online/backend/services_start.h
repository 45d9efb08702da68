#pragma once

#include "online/backend/pandrel_service.h"

// Starts the platform layer and the game's agents. The server need not run yet.
void StartPlatform(Scope& app);

// Calls StartPlatform and makes PandrelService. Can be called again after a failure.
// Throws FolderInUse if another game uses the server's folder.
Task<PandrelService*> StartServices(Scope& app);

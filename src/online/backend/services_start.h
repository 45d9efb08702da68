#pragma once

#include "online/backend/pandrel_service.h"

// Starts a desktop's platform layer and the game's agents. The server need not run yet. A second call changes nothing.
void StartPlatform(Scope& app);

// Makes PandrelService and its integrations, after StartPlatform. Sends nothing and signs nobody in. Can be repeated
// after a failure. Throws FolderInUse if another game uses the server's folder.
Task<PandrelService*> StartServices(Scope& app);

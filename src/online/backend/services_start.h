#pragma once

#include "online/backend/pandrel_service.h"

// Brings up all that is online on a desktop, for the server of the app's ServiceSettings: the platform's side, the
// agents, the facade and its integrations. It sends nothing, and there is no login yet.
Task<PandrelService*> StartServices(Scope& app);

#pragma once

#include "engine/base/scope.h"
#include "engine/task/main_thread.h"
#include "online/platform/bridge/agent_hub_port.h"

// Lets the services wait until the platform's agents are ready.
class AgentAdaptor {
public:
    explicit AgentAdaptor(Scope& app) : AgentHub(app.Get<AgentHubPort>()), _mainThread(app.Need<MainThread>()) {}

    // False if the agents are not ready after about 15 seconds. Never throws.
    Task<bool> EnsureInitialized() const;

    void Login() const;

    AgentHubPort& AgentHub;

private:
    MainThread& _mainThread;
};

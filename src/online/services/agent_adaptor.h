#pragma once

#include "engine/base/scope.h"
#include "engine/task/main_thread.h"
#include "online/platform/bridge/agent_hub_port.h"

// Lets the services wait for the platform's agents.
class AgentAdaptor {
public:
    explicit AgentAdaptor(Scope& app) : AgentHub(app.Get<AgentHubPort>()), _mainThread(app.Need<MainThread>()) {}

    // False when they are still not ready after a quarter of a minute. Never fails.
    Task<bool> EnsureInitialized() const;

    void Login() const;

    AgentHubPort& AgentHub;

private:
    MainThread& _mainThread;
};

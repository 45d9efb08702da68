/*
 * Polls the agent hub until it is initialized or the attempts run out.
 */
#include "online/services/agent_adaptor.h"

#include <string_view>

#include "engine/base/log.h"

Task<bool> AgentAdaptor::EnsureInitialized() const {
    constexpr int Attempts = 30;
    constexpr double PauseSeconds = 0.5;
    constexpr std::string_view NotReady = "EnsureAgentHubInitializedRetryException";

    for (int attempt = 1;; ++attempt) {
        const bool inited = AgentHub.Inited();
        LogInfo("Called and retrying... {}", inited ? "True" : "False");
        if (inited) co_return true;
        LogError("agentHub not ready... False");
        LogInfo("retrying... {}", NotReady);
        // Leaves before the pause, so the last failed attempt returns at once. 30 attempts have 29
        // pauses of 0.5 seconds, 14.5 seconds in all.
        if (attempt == Attempts) break;
        co_await _mainThread.Delay(PauseSeconds);
    }
    LogError("{}", NotReady);
    co_return false;
}

void AgentAdaptor::Login() const { LogInfo("Login"); }

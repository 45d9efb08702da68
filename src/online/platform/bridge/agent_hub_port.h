#pragma once

#include <string>
#include <string_view>

// What the services ask of the platform's agents. This one, for an app without any, is ready and knows nothing.
class AgentHubPort {
public:
    static constexpr std::string_view NoAndroidId = "default_device_id";

    virtual ~AgentHubPort() = default;

    // Every account and pay agent has started its kit.
    virtual bool Inited() const { return true; }

    virtual std::string callGetChannelId() { return ""; }
    virtual std::string getAndroidID() { return std::string(NoAndroidId); }
};

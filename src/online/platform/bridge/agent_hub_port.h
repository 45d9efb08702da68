#pragma once

#include <string>
#include <string_view>

// The part of AgentHub that the code in online/services uses. An app without agents uses this base class itself.
class AgentHubPort {
public:
    static constexpr std::string_view NoAndroidId = "default_device_id";

    virtual ~AgentHubPort() = default;

    // Whether every account and pay agent is initialised.
    virtual bool Inited() const { return true; }

    virtual std::string callGetChannelId() { return ""; }
    virtual std::string getAndroidID() { return std::string(NoAndroidId); }
};

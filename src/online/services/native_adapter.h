#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "online/platform/bridge/agent_hub_port.h"

// The id by which the services know this device.
class NativeAdapter {
public:
    static constexpr std::string_view DEFAULTUUID = AgentHubPort::NoAndroidId;

    explicit NativeAdapter(Scope& app) : _app(app), _agents(app.Get<AgentHubPort>()), _device(app.Get<Device>()) {}

    // Another one at each server, or their owners could tell that it is the same device, and sign in by it elsewhere.
    std::string GetUniqueId();

    std::string GetAndroidID();
    static std::string GetIOS_UUID() { return std::string(DEFAULTUUID); }

    // Of the device. Whether a server can be reached is told by its HttpClient.
    bool IsNetworkReachability() const { return _device.Network() != Reachability::None; }

private:
    std::string GetDeviceId();

    Scope& _app;
    AgentHubPort& _agents;
    Device& _device;
    std::string _androidId, _uniqueId;
};

#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "online/platform/bridge/agent_hub_port.h"

// The id that identifies this device to the services.
class NativeAdapter {
public:
    static constexpr std::string_view DEFAULTUUID = AgentHubPort::NoAndroidId;

    explicit NativeAdapter(Scope& app) : _app(app), _agents(app.Get<AgentHubPort>()), _device(app.Get<Device>()) {}

    // Different for each new server, so that a server's owner can't recognise the device elsewhere.
    std::string GetUniqueId();

    std::string GetAndroidID();
    static std::string GetIOS_UUID() { return std::string(DEFAULTUUID); }

    // Whether the device has a network. A server on the same device needs none.
    bool IsNetworkReachability() const { return _device.Network() != Reachability::None; }

private:
    std::string GetDeviceId();

    Scope& _app;
    AgentHubPort& _agents;
    Device& _device;
    std::string _androidId, _uniqueId;
};

#pragma once

#include <string>

#include "online/platform/kit/common_agent.h"
#include "online/realname/records/real_name_wrapper.h"

class KitLog;
class NativeAdapter;

// The device's data for the identity check.
class VantorCommonWrapper : public CommonWrapper {
public:
    explicit VantorCommonWrapper(Scope& app);

    bool CanAccessDeviceId = true;  // If false, the id is empty.

    std::string DeviceId() const override;
    std::string ChannelName_DeviceId() const override;

private:
    NativeAdapter& _device;
    CommonAgent& _common;
};

// Never asks a store for the player's identity. Only logs such requests.
class VantorRealNameWrapper : public RealNameWrapper {
public:
    explicit VantorRealNameWrapper(Scope& app);

    bool PlaysSignedOut() const override { return false; }
    void RequesetChannelRealName() override;
    void CallChannelLogin(std::function<void()> afterLoginSuccessAction,
                          std::function<void()> afterLoginFailAction) override;

private:
    KitLog& _log;
};

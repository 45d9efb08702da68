#pragma once

#include <string>

#include "online/platform/kit/common_agent.h"
#include "online/realname/records/real_name_wrapper.h"

class KitLog;
class NativeAdapter;

// What the identity check is told of this device.
class VantorCommonWrapper : public CommonWrapper {
public:
    explicit VantorCommonWrapper(Scope& app);

    bool CanAccessDeviceId = true;  // Else its id is empty.

    std::string DeviceId() const override;
    std::string ChannelName_DeviceId() const override;

private:
    NativeAdapter& _device;
    CommonAgent& _common;
};

// The game runs in no store that knows who its players are, so a request for that finds nothing out.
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

#include "meta/windows/realname/host_wrappers.h"

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/services/native_adapter.h"

VantorCommonWrapper::VantorCommonWrapper(Scope& app)
    : CommonWrapper(app.Get<Device>()), _device(app.Get<NativeAdapter>()), _common(app.Get<CommonAgent>()) {}

std::string VantorCommonWrapper::DeviceId() const { return CanAccessDeviceId ? _device.GetUniqueId() : ""; }

std::string VantorCommonWrapper::ChannelName_DeviceId() const {
    return _common.Config().ChannelName + "_" + DeviceId();
}

VantorRealNameWrapper::VantorRealNameWrapper(Scope& app)
    : RealNameWrapper(app.Get<CommonAgent>()), _log(app.Get<KitLog>()) {}

void VantorRealNameWrapper::RequesetChannelRealName() {
    _log.Log("RequesetChannelRealName");
    if (ChannelHasLogin()) return;
    const auto askAgain = [this] {
        if (ChannelHasLogin() && !IsHasChannelRealNameData) RequesetChannelRealName();
    };
    CallChannelLogin(askAgain, {});
}

void VantorRealNameWrapper::CallChannelLogin(std::function<void()> /*afterLoginSuccessAction*/,
                                             std::function<void()> /*afterLoginFailAction*/) {
    _log.Log("CallChannelLogin");
}

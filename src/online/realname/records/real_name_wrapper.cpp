/*
 * Keeps one wrapper for the app and creates a default one on first access. Set the app's own
 * wrapper before anything calls Wrapper, because afterwards SetWrapper refuses to replace the
 * default without `force`.
 */
#include "online/realname/records/real_name_wrapper.h"

#include "engine/base/scope.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"

std::string RealNameWrapper::ChannelName_ChannelUid() const {
    return _common.Config().ChannelName + "_" + ChannelUid();
}

RealNameHost::RealNameHost(Scope& app) : _common(app.Get<CommonAgent>()), _log(app.Get<KitLog>()) {}

RealNameWrapper& RealNameHost::Wrapper() {
    if (!_wrapper) {
        _log.Log(
            "访问RealNameWrapper的时候没有设置Wrapper，请继承实现RealNameWrapper并重载对应元素后设置Wrapper，"
            "不然将会使用默认Wrapper");
        _wrapper = std::make_unique<RealNameWrapper>(_common);
    }
    return *_wrapper;
}

void RealNameHost::SetWrapper(std::unique_ptr<RealNameWrapper> wrapper, bool force) {
    if (_wrapper && !force)
        return _log.LogError(
            "当前已经存在RealNameWrapper代理，如果需要重置代理，请将force参数改为true强制设置，"
            "重复设置数据代理可能造成当前数据状态丢失");
    // Destroys the former wrapper, so references that Wrapper returned earlier become invalid
    // here.
    _wrapper = std::move(wrapper);
}

#include "online/platform/kit/common_agent.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/cipher/text_ciphers.h"
#include "engine/device/device.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "settings.h"

bool CommonWrapper::IsNetworkReachability() const { return _device.Network() != Reachability::None; }

std::string CommonWrapper::ToString() const {
    return fmt::format("渠道名_设备码{0}，设备码{1},当前语言码{2}", ChannelName_DeviceId(), DeviceId(), LanguageCode());
}

CommonAgent::CommonAgent(Scope& app)
    : _files(app.Get<DataHelper>()), _device(app.Get<Device>()), _log(app.Get<KitLog>()) {}

void CommonAgent::Init(std::string_view channelName) {
    if (_isInit) return;
    SetConfig(LoadCommonConfig());
    Config().GameVersion = currentBundleVersion().version;
    if (!channelName.empty()) Config().ChannelName = channelName;
    _isInit = true;
}

CommonConfig& CommonAgent::Config() {
    if (!_config) {
        _log.LogError(
            "访问CommonConfig的时候没有设置Config，请继承实现CommonConfig并重载对应元素后设置Config，"
            "不然将会使用默认Config");
        _config.emplace();
    }
    return *_config;
}

void CommonAgent::SetConfig(std::optional<CommonConfig> config, bool force) {
    if (_config && !force)
        return _log.LogError("请勿重复设置CommonConfig，如果需要重置配置，请将force参数改为true强制设置");
    _config = std::move(config);
}

const CommonWrapper& CommonAgent::Wrapper() {
    if (!_wrapper) {
        _log.LogError("访问CommonWrapper的时候没有设置Wrapper，请设置CommonWrapper");
        _wrapper = std::make_unique<CommonWrapper>(_device);
    }
    return *_wrapper;
}

void CommonAgent::SetWrapper(std::unique_ptr<CommonWrapper> wrapper, bool force) {
    if (_wrapper && !force)
        return _log.LogError("请勿重复设置CommonWrapper，如果需要重置配置，请将force参数改为true强制设置");
    _wrapper = std::move(wrapper);
}

std::optional<CommonConfig> CommonAgent::LoadCommonConfig() const {
    const std::string enciphered = _files.ReadFile(_files.ReadOnlyPath(ConfigFile));
    return JsonHelper::ParseJson<CommonConfig>(DESCrypt::Decrypt(enciphered, Settings::CommonConfigKey), ConfigFile);
}

const CurrentBundleVersion& CommonAgent::currentBundleVersion() {
    if (_bundleVersion) return *_bundleVersion;
    Guarded(BundleVersionFile,
            [&] { _bundleVersion = _files.ReadObject<CurrentBundleVersion>(_files.ReadOnlyPath(BundleVersionFile)); });
    if (!_bundleVersion) _bundleVersion = {"2.2.1", 20250};
    return *_bundleVersion;
}

#include "online/platform/bridge/game_helpers.h"

#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/storage/json_helper.h"

namespace {

struct VoiceInfo {
    struct ChineseWord {
        std::string w;
        RECORD(ChineseWord, w)
    };
    struct Sentence {
        std::vector<ChineseWord> cw;
        RECORD(Sentence, cw)
    };

    std::vector<Sentence> ws;
    RECORD(VoiceInfo, ws)
};

NativeHandle GameHelperClass(const NativeBridge& bridge, const std::string& name) {
    return bridge.Class("com.pandrel.ardentideAndroid." + name);
}

NativeHandle StartedHelperClass(NativeBridge& bridge, const std::string& name) {
    const NativeHandle helper = GameHelperClass(bridge, name);
    helper->Call("Init", bridge.ApplicationContext());
    return helper;
}

}  // namespace

VoiceHelper::VoiceHelper(Scope& app) : _bridge(app.Need<NativeBridge>()) {}

void VoiceHelper::Init() {
    if (_bridge.IsAndroid()) _voiceClass = StartedHelperClass(_bridge, "VoiceHelper");
}

void VoiceHelper::StartTalking() {
    if (_voiceClass) _voiceClass->Call("StartTalking");
}

void VoiceHelper::StopTalking() {
    if (_voiceClass) _voiceClass->Call("StopTalking");
}

void VoiceHelper::OnTalkingResult(const std::string& json) {
    const VoiceInfo result = JsonHelper::ParseJson<VoiceInfo>(json).value_or(VoiceInfo());
    std::string text;
    for (const VoiceInfo::Sentence& sentence : result.ws) {
        for (const VoiceInfo::ChineseWord& word : sentence.cw) text += word.w;
    }
    OnAppendSentenceParts.Raise(text);
}

AndroidMessageListener::AndroidMessageListener(Scope& app) : _voice(app.Get<VoiceHelper>()) {
    Accept("OnTalkingResult", &AndroidMessageListener::OnTalkingResult);
    app.Need<NativeBridge>().Register(ClassName(), *this);
}

VibrateHelper::VibrateHelper(Scope& app) : _bridge(app.Need<NativeBridge>()), _device(app.Get<Device>()) {}

void VibrateHelper::Init() {
    _inited = true;
    if (!_bridge.IsAndroid()) return;
    _vibrateClass = StartedHelperClass(_bridge, "VibrateHelper");
    StartedHelperClass(_bridge, "VoiceHelper");
}

void VibrateHelper::Vibrate(int64_t milliseconds) {
    if (_inited) _vibrateClass ? _vibrateClass->Call("Vibrate", milliseconds) : _device.Vibrate(int(milliseconds));
}

ApkHelper::ApkHelper(Scope& app) : _app(app), _bridge(app.Need<NativeBridge>()) {}

void ApkHelper::InstallAPK(const std::string& filePath) {
    if (!_bridge.IsAndroid()) return;
    LogInfo("INSTALL_APK: {}", filePath);
    GameHelperClass(_bridge, "ApkHelper")->Call("InstallAPK", _bridge.ApplicationContext(), filePath);
}

int ApkHelper::GetAppVersionCode() {
    if (!_bridge.IsAndroid()) return -1;
    const NativeHandle packages = _bridge.Activity()->CallForObject("getPackageManager");
    return packages->CallForObject("getPackageInfo", PackageName(), 0)->Get<int>("versionCode");
}

std::string ApkHelper::GetCurrentApkName() {
    if (!_bridge.IsAndroid()) return "null";
    const std::string& version = _app.Get<CommonAgent>().currentBundleVersion().version;
    return fmt::format("{}-{}.{}.apk", PackageName(), version, GetAppVersionCode());
}

std::string ApkHelper::PackageName() { return _bridge.Activity()->Call<std::string>("getPackageName"); }

DeviceHelper::DeviceHelper(Scope& app, std::string gpuName)
    : _bridge(app.Need<NativeBridge>()), _device(app.Get<Device>()), _gpuName(std::move(gpuName)) {}

const DeviceHelper::DeviceInfo& DeviceHelper::GetDeviceInfo() {
    if (_deviceInfo) return *_deviceInfo;
    if (_bridge.IsAndroid()) {
        const auto json = GameHelperClass(_bridge, "DeviceHelper")->Call<std::string>("GetDeviceInfo");
        _deviceInfo = JsonHelper::ParseJson<DeviceInfo>(json).value_or(DeviceInfo());
    } else {
        const std::string processor = _device.ProcessorType();
        _deviceInfo = DeviceInfo{processor, processor, _device.Name(), ""};
    }
    _deviceInfo->gpu_name = _gpuName;
    return *_deviceInfo;
}

#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/record/record.h"
#include "engine/task/event.h"
#include "online/platform/bridge/native_bridge.h"

class Device;

// Speech recognition on an Android phone. Does nothing on other devices.
class VoiceHelper {
public:
    explicit VoiceHelper(Scope& app);

    void Init();
    bool CanHear() const { return _voiceClass != nullptr; }
    void StartTalking();
    void StopTalking();

    // Joins all words in the recogniser's JSON and raises the text. Throws JsonError if the JSON is invalid.
    void OnTalkingResult(const std::string& json);
    Event<std::string> OnAppendSentenceParts;

private:
    NativeBridge& _bridge;
    NativeHandle _voiceClass;
};

// Receives the results of the speech recognition on an Android phone.
class AndroidMessageListener : public NativeReceiver {
public:
    explicit AndroidMessageListener(Scope& app);

    void OnTalkingResult(const std::string& result) { _voice.OnTalkingResult(result); }

private:
    VoiceHelper& _voice;
};

// Makes an Android phone vibrate. On other devices, calls Device::Vibrate.
class VibrateHelper {
public:
    explicit VibrateHelper(Scope& app);

    void Init();
    void Vibrate(int64_t milliseconds);  // Does nothing before Init.

private:
    NativeBridge& _bridge;
    Device& _device;
    NativeHandle _vibrateClass;
    bool _inited = false;
};

// The game's installed package on an Android phone.
class ApkHelper {
public:
    explicit ApkHelper(Scope& app);

    void InstallAPK(const std::string& filePath);
    int GetAppVersionCode();          // -1 if this is not an Android phone.
    std::string GetCurrentApkName();  // "null" if this is not an Android phone.

private:
    std::string PackageName();

    Scope& _app;
    NativeBridge& _bridge;
};

// Describes the hardware of an Android phone. On other devices, it uses Device.
class DeviceHelper {
public:
    struct DeviceInfo {
        std::string soc_name, soc_model, device_name, gpu_name;
        RECORD(DeviceInfo, soc_name, soc_model, device_name, gpu_name)
    };

    // `gpuName` is the graphics card's name, from Renderer::GpuName.
    explicit DeviceHelper(Scope& app, std::string gpuName = "");

    const DeviceInfo& GetDeviceInfo();

private:
    NativeBridge& _bridge;
    const Device& _device;
    const std::string _gpuName;
    std::optional<DeviceInfo> _deviceInfo;
};

// Stand-ins for the calls to an iPhone. They do nothing.
namespace ArdentideIosBridge {

inline void IOSVibrateInit() {}
inline void IOSVibrate() {}
inline void IOSVoiceInit() {}
inline void IOSStartTalking() {}
inline void IOSStopTalking() {}
inline void IOSTestFlightRedirectTo(const std::string& /*url*/) {}
inline int IOSGetVersionCode() { return -1; }

}  // namespace ArdentideIosBridge

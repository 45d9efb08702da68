#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/record/record.h"
#include "engine/task/event.h"
#include "online/platform/bridge/native_bridge.h"

class Device;

// The game's own classes on a phone's side. Each lives in the app's scope, and says what it does elsewhere.

// Turns speech into text on a phone. Elsewhere it hears nothing.
class VoiceHelper {
public:
    explicit VoiceHelper(Scope& app);

    void Init();
    bool CanHear() const { return _voiceClass != nullptr; }
    void StartTalking();
    void StopTalking();

    // Takes the recogniser's JSON, and raises all its words as one text. Throws JsonError.
    void OnTalkingResult(const std::string& json);
    Event<std::string> OnAppendSentenceParts;

private:
    NativeBridge& _bridge;
    NativeHandle _voiceClass;
};

// Takes the messages of the game's own classes on a phone's side, at the path of its name.
class AndroidMessageListener : public NativeReceiver {
public:
    explicit AndroidMessageListener(Scope& app);

    void OnTalkingResult(const std::string& result) { _voice.OnTalkingResult(result); }

private:
    VoiceHelper& _voice;
};

// Lets a phone vibrate. Elsewhere it asks the Device.
class VibrateHelper {
public:
    explicit VibrateHelper(Scope& app);

    void Init();
    void Vibrate(int64_t milliseconds);  // Nothing before Init.

private:
    NativeBridge& _bridge;
    Device& _device;
    NativeHandle _vibrateClass;
    bool _inited = false;
};

// The installed package of a phone. Without one: nothing, -1 and "null".
class ApkHelper {
public:
    explicit ApkHelper(Scope& app);

    void InstallAPK(const std::string& filePath);
    int GetAppVersionCode();
    std::string GetCurrentApkName();

private:
    std::string PackageName();

    Scope& _app;
    NativeBridge& _bridge;
};

// What a phone is made of, by its own side. Elsewhere it asks the Device.
class DeviceHelper {
public:
    struct DeviceInfo {
        std::string soc_name, soc_model, device_name, gpu_name;
        RECORD(DeviceInfo, soc_name, soc_model, device_name, gpu_name)
    };

    // The name of the graphics card comes from the caller, who has the screen.
    explicit DeviceHelper(Scope& app, std::string gpuName = "");

    const DeviceInfo& GetDeviceInfo();

private:
    NativeBridge& _bridge;
    const Device& _device;
    const std::string _gpuName;
    std::optional<DeviceInfo> _deviceInfo;
};

// Where an iPhone's counterparts would be called.
namespace ArdentideIosBridge {

inline void IOSVibrateInit() {}
inline void IOSVibrate() {}
inline void IOSVoiceInit() {}
inline void IOSStartTalking() {}
inline void IOSStopTalking() {}
inline void IOSTestFlightRedirectTo(const std::string& /*url*/) {}
inline int IOSGetVersionCode() { return -1; }

}  // namespace ArdentideIosBridge

#pragma once

#include <string>

#include "engine/base/guarded.h"
#include "online/platform/bridge/native_bridge.h"

// Gets the privacy document and shows the consent window, both through the NativeBridge.
class PrivacyNativeBridge {
public:
    explicit PrivacyNativeBridge(NativeBridge& bridge) : _bridge(bridge) {}

    // Logs an error and returns "" if the call fails.
    std::string GetPrivacyJson() const {
        std::string json;
        Guarded("There is no privacy document",
                [&] { json = vantorActivity().Call<std::string>("callGetProtocolsJson"); });
        return json;
    }
    void ShowAndroidPrivacyWindow() const { vantorActivity().Call("callShowPrivacy"); }
    static std::string GetLocaleIdentifier() { return ""; }

    NativeObject& vantorActivity() const { return *_bridge.Activity(); }

private:
    NativeBridge& _bridge;
};

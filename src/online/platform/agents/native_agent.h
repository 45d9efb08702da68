#pragma once

#include <string>

#include "online/platform/agents/agent_hub.h"

// Not used by the game yet. Receives events of the Android activity, such as a confirmed exit.
class BaseNativeAgent : public SdkAgent {
public:
    explicit BaseNativeAgent(Scope& app);

    virtual void onStartGame(const std::string& extra);
    virtual void showExitDialog(const std::string& extra) { _hub.vantorActivity().Call("showExitDialog", extra); }
    virtual void toast(const std::string& message) { _hub.toast(message); }
    virtual void InitScreenShotUtil(bool needRequestPermission);
    std::string getAndroidID() { return _hub.getAndroidID(); }
    static std::string getDeviceId() { return ""; }

    virtual void recvOnCreate(const std::string& /*extra*/) {}
    virtual void recvConfirmExit(const std::string& extra);  // Quits the app.
    void recvScreenShotNoPermission(const std::string& extra) { Hub.Callback.OnScreenShotNoPermission(extra); }
    void recvDetectScreenShot(const std::string& path) { Hub.Callback.OnDetectScreenShot(path); }
    void recvMediaChange(const std::string& urlStr) { Hub.Callback.OnMediaChange(urlStr); }

private:
    AgentHub& _hub;
};

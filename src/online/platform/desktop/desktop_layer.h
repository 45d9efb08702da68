#pragma once

#include <filesystem>
#include <memory>
#include <set>
#include <string>

#include "engine/task/event.h"
#include "online/platform/bridge/native_bridge.h"

class Device;
class Localization;
struct Folders;

// On a desktop, answers the NativeBridge's calls in place of a phone's platform. Create it before the hub:
//
//     app.Make<DesktopLayer>(app, settings.ServerFolder(folders));
//     AgentHub::CreateHubOnStart(app);
class DesktopLayer {
public:
    // Also creates the app's NativeBridge. `sessionFolder` holds the account agent's secret.
    DesktopLayer(Scope& app, std::filesystem::path sessionFolder);

    // A phone's platform would show these windows and texts itself. On a desktop, listeners must show them.
    Event<> ShowPrivacy;
    Event<std::string> Toast, ShowExitDialog;

    // Tells the BaseNativeAgent that the player has confirmed the exit dialog.
    void ConfirmExit() { _bridge.Send("AgentHub/BaseNativeAgent_0", "recvConfirmExit"); }

private:
    class Runtime;

    void AnswerActivityCalls(NativeTable& activity);
    void AnswerAgentCalls(NativeTable& activity);
    void AddClasses();
    NativeHandle MakeAgent();

    std::string PrivacyDocument() const;
    std::string LoginAnswer() const;

    Device& _device;
    const Folders& _folders;
    const Localization& _texts;
    const std::filesystem::path _sessionFolder;
    const std::shared_ptr<Runtime> _runtime;
    NativeBridge& _bridge;
    std::set<std::string> _agentPaths;
    std::string _gameVersion;
};

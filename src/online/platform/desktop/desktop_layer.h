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

// Answers on a desktop what a phone's side of the bridge would. It has no store, no ads and no device log. Made first:
//
//     app.Make<DesktopLayer>(app, settings.ServerFolder(folders));
//     AgentHub::CreateHubOnStart(app);
class DesktopLayer {
public:
    // Makes the app's NativeBridge. In `sessionFolder` lies the secret with which its account agent signs in.
    DesktopLayer(Scope& app, std::filesystem::path sessionFolder);

    // What the screens are to show in the platform's place.
    Event<> ShowPrivacy;
    Event<std::string> Toast, ShowExitDialog;

    // The player's yes to the exit dialog.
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

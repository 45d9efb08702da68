#include "online/backend/services_start.h"

#include "engine/files/folder_lock.h"
#include "engine/files/folders.h"
#include "online/payments/agents/store_pay_agents.h"
#include "online/platform/agents/agent_hub.h"
#include "online/platform/agents/agent_linker.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/platform/desktop/desktop_layer.h"
#include "online/services/service_settings.h"

void StartPlatform(Scope& app) {
    if (app.Find<AgentHub>()) return;
    app.Need<ServiceSettings>().TakeKnownId(app.Need<Folders>());
    if (!app.Find<NativeBridge>())
        app.Make<DesktopLayer>(app, app.Need<ServiceSettings>().ServerFolder(app.Need<Folders>()));
    if (!app.Find<AgentLinker>()) AddStorePayAgents(app.Get<AgentLinker>());
    AgentHub::CreateHubOnStart(app);
    app.Get<VibrateHelper>().Init();
    app.Get<VoiceHelper>().Init();
    app.Get<AndroidMessageListener>();
}

Task<PandrelService*> StartServices(Scope& app) {
    constexpr int FramesUntilAgentsAnswer = 2;  // Without this wait, Bootstrap would log an error and pause.

    StartPlatform(app);
    if (!app.Find<FolderLock>()) app.Make<FolderLock>(app.Need<ServiceSettings>().ServerFolder(app.Need<Folders>()));
    const AgentHub& hub = app.Need<AgentHub>();
    for (int frame = 0; frame <= FramesUntilAgentsAnswer && !hub.Inited(); ++frame)
        co_await app.Need<MainThread>().Delay(0);

    auto& texts = app.Get<Accounts::Localization>();
    PandrelService* sdk = co_await PandrelService::Bootstrap(app, texts.CurrentLanguage());
    sdk->AddAccountsIntegration()
        .AddArdentideIntegration()
        .AddAgreementIntegration()
        .AddArdentideMatchIntegration()
        .AddMailIntegration();
    texts.OnLocalizeEvent.Listen(*sdk, [sdk, &texts] { sdk->SwitchCoreLanguage(texts.CurrentLanguage()); });
    co_return sdk;
}

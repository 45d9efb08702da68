#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/time/wall_clock.h"
#include "online/backend/services_start.h"
#include "online/online_app.h"
#include "online/platform/agents/agent_hub.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/scripted_web_view.h"
#include "online/services/service_settings.h"

// One start of the game on a machine. Records account events, loading windows, messages and dialogs.
class AccountApp : public OnlineApp {
public:
    using Adjust = std::function<void(GameConfig&)>;
    using Prepare = std::function<void(Scope&)>;  // Runs before the services start.

    // `kept` is the folder with the player's data. The next start of the game can use it again.
    AccountApp(const std::filesystem::path& kept, const ServiceSettings& server,
               const std::string& distribution = "guest", const Adjust& adjust = {}, const Prepare& prepare = {})
        : OnlineApp(kept) {
        Need<Folders>() = {PackedDataFolder(), kept};
        device.id = kept.string();
        Lend<WallClock>(Make<ManualWallClock>());
        Get<SdkConfigManager>().ChooseDistribution(distribution);
        if (adjust) adjust(Need<SdkConfigManager>().gameConfig());
        Make<ServiceSettings>(server);
        Make<ScriptedWebViews>(*this);
        WriteDownUi();
        WriteDownEvents();
        if (prepare) prepare(*this);
        Await(StartServices(*this));
    }
    ~AccountApp() { EndOwned(); }

    PandrelService& Services() { return PandrelService::GetSdk(*this); }
    AccountSdk& Sdk() { return Need<AccountSdk>(); }
    AccountStateManager& Manager() { return Need<AccountStateManager>(); }
    SdkState& State() { return Manager().State; }

    LoginErrorCode Outcome(const Task<LoginGenericResult>& login) {
        const LoginGenericResult result = Await(login);
        return result.IsOk() ? LoginErrorCode::Ok : result.Error().Error;
    }

    // What has happened since the last call, such as "loading 15", "hide" or "dialog TITLE: CONTENT".
    std::vector<std::string> Seen() { return std::exchange(_seen, {}); }

    DialogRequest dialog;  // The last dialog.

private:
    void WriteDownUi() {
        auto& ui = Get<Accounts::CommonUiUtil>();
        ui.ShowLoadingAction.Listen(
            *this, [this](auto& request) { _seen.push_back(fmt::format("loading {}", request.destoryTime)); });
        ui.HideLoadingAction.Listen(*this, [this](auto&) { _seen.push_back("hide"); });
        ui.ShowMsgAction.Listen(*this, [this](auto& request) { _seen.push_back("toast " + request.msg); });
        for (auto* action : {&ui.ShowDialogAction, &ui.ShowNewDialogAction}) {
            action->Listen(*this, [this](const DialogRequest& request) {
                dialog = request;
                _seen.push_back("dialog " + request.title + ": " + request.content);
            });
        }
    }

    void WriteDownEvents() {
        const auto writeDown = [this](UiAction<AccountGenericResult>& event, const char* name) {
            event.Listen(*this, [this, name](const AccountGenericResult& result) {
                _seen.push_back(
                    fmt::format("{} {}", name, result.IsOk() ? "ok" : std::to_string(result.Error().Error.ErrCode)));
            });
        };
        SdkEvents& events = Get<SdkEvents>();
        writeDown(events.LoginResultAction, "login");
        writeDown(events.RenewResultAction, "renew");
        writeDown(events.SignUpResultAction, "sign-up");
        events.LogoutAction.Listen(*this, [this](bool) { _seen.push_back("logout"); });
        events.AccountEnded.Listen(*this, [this] { _seen.push_back("account ended"); });
    }

    std::vector<std::string> _seen;
};

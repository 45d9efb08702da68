#include "meta/start/service_tasks.h"

#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/files/preferences.h"
#include "engine/task/waiting.h"
#include "meta/start/account_tasks.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/services_start.h"
#include "online/platform/http/web_origin.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "online/services/service_settings.h"

namespace {

const RequestOutcome StepDone = {RequestResult::Succeed};

// The server inside the game needs no network, and has no address yet.
Task<RequestOutcome> CheckLocalNetwork(Scope& app) {
    const auto server = WebOrigin::Of(app.Need<ServiceSettings>().endpoint);
    const bool isReachable = !server || server->IsReachableFrom(app.Get<Device>());
    co_return isReachable ? StepDone : RequestOutcome();
}

Task<RequestOutcome> InitServices(Scope& app) {
    co_await ReachServer(app);
    co_await StartServices(app);
    app.Need<ServerTimeManager>().Init();
    co_return StepDone;
}

// A first yes counts for the sign-in, too: nobody is asked twice.
Task<RequestOutcome> CheckPrivacy(Scope& app) {
    const bool hadAgreed = app.Need<PrivacyViewManager>().GetLocalGrantState();
    const PrivacyResult consent = co_await PandrelService::GetSdk(app).Agreement->Setup();
    LogInfo("授权状态：{}{}", consent.isOK ? "True" : "False", consent.extra);
    if (!consent.isOK) {
        app.Get<CommonUiUtil>().OnApplicationQuit();
        co_return RequestOutcome{RequestResult::Hold};
    }
    if (!hadAgreed) app.Need<Preferences>().SetInt(PrivacyAgreedKey, 1);
    co_return StepDone;
}

Task<RequestOutcome> InitDynamicConfig(Scope& app) {
    constexpr double Patience = 2;  // Seconds.
    auto& sdk = PandrelService::GetSdk(app);
    const auto answer = co_await TimeOut(app.Need<MainThread>(), Patience,
                                         sdk.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>());
    if (!answer.IsOk()) std::rethrow_exception(answer.Error().Exception);
    sdk.InitDynamicConfig(answer.Data());
    co_return StepDone;
}

}  // namespace

Task<> ReachServer(Scope& app) {
    if (const auto* road = app.Find<ServerRoad>()) app.Need<ServiceSettings>().endpoint = co_await road->open();
}

GameStartTasks ServiceTasks(Scope& app) {
    return {
        {.key = "CHECK_LOCAL_NETWORK", .request = [&app] { return CheckLocalNetwork(app); }},
        {.key = "INIT_PD_SERVICE", .request = [&app] { return InitServices(app); }},
        AnalyticsTask(app),
        {.key = "CHECK_PRIVACY", .request = [&app] { return CheckPrivacy(app); }},
        {.key = "INIT_DYNAMIC_CONFIG", .request = [&app] { return InitDynamicConfig(app); }},
    };
}

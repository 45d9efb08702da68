#include "meta/start/service_tasks.h"

#include <memory>
#include <optional>

#include "engine/device/device.h"
#include "engine/task/waiting.h"
#include "meta/screens/letters/announcement_view.h"
#include "meta/start/account_tasks.h"
#include "meta/windows/privacy/privacy_consent.h"
#include "meta/windows/realname/real_name_program.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/services_start.h"
#include "online/platform/http/web_origin.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/services/service_settings.h"

namespace {

const RequestOutcome StepDone = {RequestResult::Succeed};

// Checks whether the device has a network on which it can reach the server.
Task<RequestOutcome> CheckLocalNetwork(Scope& app) {
    const auto server = WebOrigin::Of(app.Need<ServiceSettings>().endpoint);
    // The server inside the game has no address yet.
    const bool isReachable = !server || server->IsReachableFrom(app.Get<Device>());
    co_return isReachable ? StepDone : RequestOutcome();
}

Task<RequestOutcome> InitServices(Scope& app) {
    co_await ReachServer(app);
    co_await StartServices(app);
    app.Need<ServerTimeManager>().Init();
    app.Get<RealNameProgram>().LoadSettings();
    co_return StepDone;
}

Task<RequestOutcome> CheckPrivacy(Scope& app) {
    const bool hasAgreed = co_await AwaitConsent(app);
    if (hasAgreed) co_return StepDone;
    app.Get<CommonUiUtil>().OnApplicationQuit();
    co_return RequestOutcome{RequestResult::Hold};
}

using DynamicConfig = FetchConfigurationsResult<OrderedMap<std::string, RawJson>>;

Task<DynamicConfig> FirstOf(Task<DynamicConfig> earlier, Task<DynamicConfig> latest) {
    co_await AnyOf(earlier, latest);
    if (earlier.Done() && earlier.Answer().IsOk()) co_return earlier.Answer();
    co_return co_await std::move(latest);
}

// Asks for the server's configuration. `oldest` holds the first unanswered request, because its answer may arrive
// during a later try.
Task<RequestOutcome> InitDynamicConfig(Scope& app, std::shared_ptr<std::optional<Task<DynamicConfig>>> oldest) {
    constexpr double Patience = 2;  // Seconds.
    auto& sdk = PandrelService::GetSdk(app);
    const Task<DynamicConfig> latest = sdk.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>();
    const bool hasFailed = *oldest && (*oldest)->Done() && !(*oldest)->Answer().IsOk();
    if (!*oldest || hasFailed) *oldest = latest;
    const DynamicConfig answer = co_await TimeOut(app.Need<MainThread>(), Patience, FirstOf(**oldest, latest));
    oldest->reset();
    if (!answer.IsOk()) std::rethrow_exception(answer.Error().Exception);
    sdk.InitDynamicConfig(answer.Data());
    co_return StepDone;
}

Task<RequestOutcome> CheckAnnouncement(Scope& app) {
    const std::optional<Announcements> announcements = co_await FetchAnnouncements(app);
    if (!announcements) co_return RequestOutcome();
    if (!announcements->empty()) AnnouncementView::Show(app, announcements);
    co_return StepDone;
}

}  // namespace

Task<> ReachServer(Scope& app) {
    if (const auto* road = app.Find<ServerRoad>()) app.Need<ServiceSettings>().endpoint = co_await road->open();
}

GameStartTasks ServiceTasks(Scope& app) {
    const auto oldest = std::make_shared<std::optional<Task<DynamicConfig>>>();
    return {
        {.key = "CHECK_LOCAL_NETWORK", .request = [&app] { return CheckLocalNetwork(app); }},
        {.key = "INIT_PD_SERVICE", .request = [&app] { return InitServices(app); }},
        AnalyticsTask(app),
        {.key = "CHECK_PRIVACY", .request = [&app] { return CheckPrivacy(app); }},
        {.key = "INIT_DYNAMIC_CONFIG", .request = [&app, oldest] { return InitDynamicConfig(app, oldest); }},
    };
}

GameStartTask AnnouncementTask(Scope& app) {
    return {.key = "CHECK_ANNOUNCEMENT", .request = [&app] { return CheckAnnouncement(app); }};
}

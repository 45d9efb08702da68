#include "meta/start/account_tasks.h"

#include "engine/base/log.h"
#include "engine/screen/renderer.h"
#include "engine/task/main_thread.h"
#include "meta/screens/players/naming_view.h"
#include "meta/start/start_analytics.h"
#include "meta/windows/realname/real_name_program.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/backend/device_collection_client.h"
#include "online/backend/server_utils.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "view/settings/frame_rate_changer.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

Scope& SignedIn(Scope& app) { return app.Need<AccountStateManager>().AccountScope(); }

RequestOutcome Outcome(bool hasSucceeded) { return {hasSucceeded ? RequestResult::Succeed : RequestResult::NeedRetry}; }

// Wraps work that needs no answer from a server.
Task<RequestOutcome> Once(Scope& app, void (*work)(Scope&)) {
    work(app);
    co_return Outcome(true);
}

Task<RequestOutcome> StartRealName(Scope& app) {
    const int64_t user = app.Need<AccountStateManager>().State.User.Id;
    const Task<> starting = app.Get<RealNameProgram>().Start(std::to_string(user));
    co_await starting;
    co_return Outcome(true);
}

Task<RequestOutcome> ChooseSettings(Scope& app) {
    const DeviceHelper::DeviceInfo device = DeviceHelper(app, app.Need<Renderer>().GpuName()).GetDeviceInfo();
    const bool isIphone = app.Need<NativeBridge>().IsIphone();
    const std::string& chip = isIphone ? device.device_name : device.soc_name;
    LogInfo("SocName: {}", chip);
    const auto score = co_await app.Need<ServerUtils>().ToCommonObservable(
        app.Need<DeviceCollectionClient>().GetDeviceScoreAsync(chip, device.gpu_name), Hints::Hidden);
    if (!score.Succeeded()) co_return Outcome(false);
    LogInfo("DeviceScore: {}", score.reply);
    auto& settings = app.Need<SettingsUtil>();
    settings.ConstructSettingFromDeviceScore(score.reply, isIphone);
    settings.GameSettingsChangedAction.Raise();
    ApplyPictureQuality(app);
    co_return Outcome(true);
}

// Fetches the player's profile. A new player is asked for a name once he has closed the news.
Task<RequestOutcome> FetchProfile(Scope& app) {
    constexpr double SecondsBetweenLooks = 0.1;
    Scope& account = SignedIn(app);
    const OwnerRef player(account);
    account.Get<PlayerAccount>();
    const ErrorKind error = co_await account.Need<PlayerProfile>().FetchUserInfo();
    const bool isNew = error == ErrorKind::NO_USER_RECORDS;
    while (isNew && app.Need<EUIViewManager>().HasOpenViewOrPanel())
        co_await app.Need<MainThread>().Delay(SecondsBetweenLooks);
    if (isNew && player.Alive()) NamingView::Show(account);
    co_return Outcome(isNew || error == ErrorKind::SUCCESS);
}

bool HasProfile(Scope& app) {
    if (!app.Need<AccountStateManager>().HasLoggedIn()) return false;
    const auto* profile = SignedIn(app).Find<PlayerProfile>();
    return profile && profile->User();
}

Task<RequestOutcome> Fetch(Scope& app, AccountStep step) {
    co_return Outcome(co_await SignedIn(app).Need<PlayerAccount>().Fetch(step) == ErrorKind::SUCCESS);
}

}  // namespace

GameStartTask AnalyticsTask(Scope& app) {
    return {.key = "DESCRIBE_DEVICE", .request = [&app] { return Once(app, DescribeDevice); }};
}

GameStartTasks AccountTasks(Scope& app) {
    GameStartTasks tasks = {
        {.key = "INIT_REAL_NAME",
         .request = [&app] { return StartRealName(app); },
         .isFinished = [&app] { return app.Get<RealNameProgram>().LetsPlay(); }},
        {.key = "CHECK_DEVICE_PERFORMANCE", .request = [&app] { return ChooseSettings(app); }},
        {.key = "CHECK_USER_INFO",
         .request = [&app] { return FetchProfile(app); },
         .isFinished = [&app] { return HasProfile(app); }},
    };
    for (const auto& [key, step] : DeclarationOf(AccountStep()).Members())
        tasks.push_back({.key = key, .request = [&app, step = AccountStep(step)] { return Fetch(app, step); }});
    tasks.push_back({.key = "DESCRIBE_PLAYER", .request = [&app] { return Once(app, DescribePlayer); }});
    return tasks;
}

#include "meta/start/update_tasks.h"

#include <fmt/format.h>

#include <string>

#include "engine/base/log.h"
#include "engine/task/waiting.h"
#include "engine/template/templates.h"
#include "meta/start/download_view.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/platform/kit/common_agent.h"
#include "online/updates/game_data_update.h"
#include "online/updates/installer_update.h"
#include "online/updates/listed_files.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

// Asks the player to get the new version.
RequestOutcome OfferNewVersion(Scope& app, const std::string& question, const std::function<void()>& accept) {
    app.Need<EUIViewManager>().ShowConfirmView({.content = app.Need<Localization>().Translate(question),
                                                .hideCancel = true,
                                                .confirmCall = [&app, question, accept] {
                                                    // Asks again, in case the player does not install the version.
                                                    OfferNewVersion(app, question, accept);
                                                    accept();
                                                }});
    return {RequestResult::Hold};
}

Task<RequestOutcome> InstallVersion(Scope& app) {
    auto& update = app.Get<InstallerUpdate>();
    LogInfo("currentApkName: {}", app.Get<ApkHelper>().GetCurrentApkName());
    if (const auto outcome = update.OutcomeWithoutUpdate()) co_return *outcome;
    co_return OfferNewVersion(app, "即将发起安装请求，请您安装更新后手动打开应用完成更新。",
                              [&update] { update.Install(); });
}

Task<RequestOutcome> CheckVersionOfStore(Scope& app) {
    const ServerDynamicConfig listed = ListOfServer(app);
    if (!listed.apkInfo) co_return WrongList();
    const std::string versionName = fmt::format("{}.{}", app.Get<CommonAgent>().currentBundleVersion().version,
                                                ArdentideIosBridge::IOSGetVersionCode());
    LogInfo("versionName: {}", versionName);
    if (versionName == listed.versionName) co_return RequestOutcome{RequestResult::Succeed};
    co_return OfferNewVersion(app, "检测到新版本，即将发起安装请求，请您安装更新后手动打开应用完成更新。",
                              [link = listed.appStoreLink] { ArdentideIosBridge::IOSTestFlightRedirectTo(link); });
}

void ShowProgress(DownloadView& view, const UpdateProgress& now) {
    if (now.isUnpacking) return view.SetDecompressing(now.done, now.total);
    if (now.bytesPerSecond) return view.SetDownloadData(now.done, now.total, *now.bytesPerSecond);
    view.SetDownloadData(now.done, now.total);
}

template <typename Update>
Task<RequestOutcome> ShowDownload(Scope& app, Ref<Object> waitingHints,
                                  Task<RequestOutcome> (Update::*download)(ShowUpdate)) {
    Ref<DownloadView> view;
    const auto show = [&](const UpdateProgress& now) {
        if (!view) {
            waitingHints->SetActive(false);
            view = app.Need<Templates>().Instantiate("download_view", *waitingHints->Parent())->Get<DownloadView>();
        }
        ShowProgress(*view, now);
    };
    const Task<RequestOutcome> downloading = (app.Get<Update>().*download)(show);
    co_await AnyOf(downloading);  // Waits for its end, successful or not.
    if (view) {
        view->GetObject().Destroy();
        waitingHints->SetActive(true);
    }
    co_return downloading.Answer();
}

GameStartTasks AndroidTasks(Scope& app, Ref<Object> waitingHints) {
    return {
        {.key = "CHECK_WIFI_STATUS", .request = [&app] { return app.Get<InstallerUpdate>().WarnOfMeteredNetwork(); }},
        {.key = "CHECK_DOWNLOAD_APK",
         .request = [&app, waitingHints] { return ShowDownload(app, waitingHints, &InstallerUpdate::Download); }},
        {.key = "CHECK_INSTALL_APK", .request = [&app] { return InstallVersion(app); }},
    };
}

}  // namespace

GameStartTasks UpdateTasks(Scope& app, Ref<Object> waitingHints) {
    const auto* bridge = app.Find<NativeBridge>();
    GameStartTasks tasks;
    if (bridge && bridge->IsAndroid()) tasks = AndroidTasks(app, waitingHints);
    if (bridge && bridge->IsIphone())
        tasks = {{.key = "CHECK_REDIRECT_TO_TEST_FLIGHT", .request = [&app] { return CheckVersionOfStore(app); }}};
    tasks.push_back({.key = "UPDATE_CONFIG_FILES", .request = [&app, waitingHints] {
                         return ShowDownload(app, waitingHints, &GameDataUpdate::Update);
                     }});
    return tasks;
}

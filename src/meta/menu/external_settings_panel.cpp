/*
 * Handles the buttons of the menu's settings panel. OnAwake hides the buttons whose services are
 * absent or not ready. A language change reloads the menu, and the upload runs as a coroutine that
 * reads the save files on a worker and sends them in turn. `_uploading` holds that coroutine and
 * keeps a second one from starting.
 */
#include "meta/menu/external_settings_panel.h"

#include "engine/app/app.h"
#include "engine/files/folders.h"
#include "engine/object/scenes.h"
#include "engine/task/workers.h"
#include "online/accounts/session/sdk_events.h"
#include "online/loading/loading_manager.h"
#include "online/loading/save_upload.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/player/match_player.h"
#include "online/player/players/player_profile.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "online/services/service_settings.h"
#include "sim/core/data_paths.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/selection/ui_selection_tab.h"

void ExternalSettingsPanel::OnAwake() {
    UISelectionTab::ShowSettings(*SelectionTabHolder, false);
    // Either service may be missing, so Find is used, and a null pointer hides the button.
    const auto* agreements = GetScope().Find<PrivacyViewManager>();
    const auto* services = GetScope().Find<ServiceSettings>();
    privacy->SetActive(agreements && agreements->HasReady());
    upload->SetActive(services && !services->saveUpload.empty());
}

void ExternalSettingsPanel::OnClickLanguage() {
    GetScope().Need<LanguageSetting>().ChooseOther();
    // Set before the menu scene loads, so that the new menu can lead the player back to this
    // panel.
    GetScope().Need<LoadingManager>().MenuRedirect = "ExternalSettingsPanel/";
    GetScope().Need<Scenes>().Load(MenuSceneName);  // Loads all texts in the new language.
}

void ExternalSettingsPanel::OnClickQuit() { GetScope().Need<CommonUiUtil>().OnApplicationQuit(); }

void ExternalSettingsPanel::ShowPrivicyPanel() { GetScope().Need<SdkEvents>().ShowPrivacyPolicy(); }

void ExternalSettingsPanel::ReportCrashDocument() {
    // Taps during an upload are ignored. A finished one, successful or not, can be started again.
    if (!_uploading || _uploading->Done()) _uploading = UploadSave();
}

Task<> ExternalSettingsPanel::UploadSave() {
    constexpr float LongestUpload = 180;
    // Lasts until the coroutine ends, by whichever return, so it covers both the reading and the
    // sending.
    const UILoadingScope loading(GetScope(), LongestUpload);
    const auto* profile = PlayerScope(GetScope()).Find<PlayerProfile>();
    // The id is 0 if there is no profile or it has no user yet. The upload still goes ahead.
    const int64_t playerId = profile && profile->User() ? profile->User()->PlayerId : 0;
    const std::filesystem::path run = DataPaths(GetScope().Need<Folders>().persistent)
                                          .GetGameSavePath(GetScope().Need<LoadingManager>().GameSavePathType(), false);
    // Reads the files on a worker, so that the disk does not hold up the interface.
    const std::vector<SaveFileText> files = co_await GetScope().Need<Workers>().Run(ReadSaveFiles, run);
    if (files.empty()) co_return HintView::ShowHint(GetScope(), "settings_no_save");
    // Files go one after another, and the first refusal ends the upload. If the second of three is
    // refused, the first has already been sent and the third is not tried.
    for (const SaveFileText& file : files) {
        const bool isTaken = co_await UploadSaveFile(GetScope().Need<App>(), playerId, file);
        if (!isTaken) co_return HintView::ShowHint(GetScope(), "上传错误！已终止！请重新尝试！");
        HintView::ShowHint(GetScope(), "上传成功：{0}", {file.first});
    }
}

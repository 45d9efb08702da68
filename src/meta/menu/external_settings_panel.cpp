#include "meta/menu/external_settings_panel.h"

#include "engine/object/scenes.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "sim/data/localization.h"
#include "view/texts/language_setting.h"
#include "view/ui/widgets/selection/ui_selection_tab.h"

void ExternalSettingsPanel::OnAwake() { UISelectionTab::ShowSettings(*SelectionTabHolder, false); }

void ExternalSettingsPanel::OnClickLanguage() {
    const bool isChinese = GetScope().Need<Localization>().GetLanguage() == Localization::Chinese;
    GetScope().Need<LanguageSetting>().Choose(isChinese ? Localization::English : Localization::Chinese);
    GetScope().Need<Scenes>().Load(MenuSceneName);  // Its texts are made anew.
}

void ExternalSettingsPanel::OnClickQuit() { GetScope().Need<CommonUiUtil>().OnApplicationQuit(); }

#include "view/ui/widgets/selection/ui_selection_tab.h"

#include <algorithm>

#include "engine/files/preferences.h"
#include "engine/template/templates.h"
#include "online/platform/bridge/native_bridge.h"
#include "sim/data/localization.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

struct Setting {
    std::string_view key;
    std::vector<std::string> options;
    std::string_view otherwise;  // The default.
    bool inMatch = true;
};

std::vector<Setting> AllSettings(const SettingsUtil& device, bool isIphone) {
    const std::vector<std::string> levels = {"l", "m", "h", "vh"}, onAndOff = {"of", "on"};
    const std::vector<std::string> frameRates = {"l", "h"}, iphoneFrameRates = {"l", "dyn", "h"};
    return {{SettingKeys::FrameRate, isIphone ? iphoneFrameRates : frameRates, "l"},
            {SettingKeys::Resolution, levels, "h"},
            {SettingKeys::Quality, levels, "vh", false},
            {SettingKeys::Music, onAndOff, "on"},
            {SettingKeys::Vibrate, onAndOff, device.DefaultVibrateSelection()},
            {SettingKeys::BuildingMode, {"move_with_camera", "drag_move"}, device.DefaultBuildingMode()},
            {SettingKeys::ParticleNumberRatio, levels, "h", false}};
}

}  // namespace

void UISelectionTab::ShowSettings(Object& holder, bool inMatch) {
    Scope& scope = holder.GetScope();
    const auto* bridge = scope.Find<NativeBridge>();
    const auto& device = scope.Need<SettingsUtil>();
    for (Setting& setting : AllSettings(device, bridge && bridge->IsIphone())) {
        if (inMatch && !setting.inMatch) continue;
        if (setting.key == SettingKeys::Vibrate && !device.SupportVibrate) continue;
        const Ref<Object> row = scope.Need<Templates>().Instantiate("selectionTab", holder);
        row->Get<UISelectionTab>()->InitSelections(std::move(setting.options), std::string(setting.key),
                                                   std::string(setting.otherwise));
    }
}

void UISelectionTab::InitSelections(std::vector<std::string> selections, std::string selectionKey,
                                    std::string defaultSelection) {
    Scope& scope = GetScope();
    const auto& texts = scope.Need<Localization>();
    _keyList = std::move(selections);
    _sectionKey = std::move(selectionKey);
    _defaultSelection = std::move(defaultSelection);
    for (int id = 0; id < int(_keyList.size()); ++id) {
        const auto box = scope.Need<Templates>().Instantiate("checkBoxText", *contentHolder)->Get<CheckBoxText>();
        box->SetText(texts.GetLocalizedStr("setting_selection_" + _keyList[size_t(id)]));
        box->onCheckBoxClicked.Listen(*this, [this, id] { OnClickedCheckBoxById(id); });
        _checkboxes.push_back(box);
    }
    Refresh();
    scope.Need<SettingsUtil>().GameSettingsChangedAction.Listen(*this, [this] { Refresh(); });
}

void UISelectionTab::Refresh() {
    const auto& texts = GetScope().Need<Localization>();
    const std::string name = texts.GetLocalizedStr("setting_title_" + _sectionKey);
    const bool isAutomatic = GetScope().Need<SettingsUtil>().IsAutomatic(_sectionKey);
    title->SetText(isAutomatic ? texts.GetLocalizedStr("setting_automatic", {name}) : name);
    const std::string stored = GetScope().Need<Preferences>().GetString(_sectionKey, _defaultSelection);
    for (size_t id = 0; id < _checkboxes.size(); ++id) _checkboxes[id]->SetCheckBoxMarked(_keyList[id] == stored);
}

void UISelectionTab::OnClickedCheckBoxById(int id) {
    const char* question = WhyThinkTwice(id);
    if (!question) return ChangeCheckBoxById(id);
    GetScope().Need<EUIViewManager>().ShowConfirmView({.content = GetScope().Need<Localization>().Translate(question),
                                                       .confirmCall = [self = Ref<UISelectionTab>(*this), id] {
                                                           if (self) self->ChangeCheckBoxById(id);
                                                       }});
}

const char* UISelectionTab::WhyThinkTwice(int id) const {
    const auto& preferences = GetScope().Need<Preferences>();
    if (_sectionKey == SettingKeys::Vibrate && GetScope().Need<SettingsUtil>().DefaultVibrateSelection() == "of" &&
        id == 1)
        return "该设备对高级震动的支持较差，手动开启后可能会导致游戏画面掉帧。依然要开启吗？";
    if (_sectionKey == SettingKeys::Resolution && id > preferences.GetInt(SettingKeys::DefaultResolutionLevel))
        return "过高的分辨率可能会导致游戏画面掉帧，设备发热卡顿。依然要开启吗？";
    if (_sectionKey == SettingKeys::Quality && id > preferences.GetInt(SettingKeys::DefaultQualityLevel))
        return "过高的画质可能会导致游戏画面掉帧，设备发热卡顿。依然要开启吗？";
    return nullptr;
}

void UISelectionTab::ChangeCheckBoxById(int id) {
    GetScope().Need<SettingsUtil>().Choose(_sectionKey, _keyList.at(size_t(id)));
}

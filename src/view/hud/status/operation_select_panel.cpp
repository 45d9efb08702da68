#include "view/hud/status/operation_select_panel.h"

#include "view/settings/settings_util.h"

void OperationSelectPanel::OnAwake() {
    text->SetKey("operation_select_text_" + std::string(GetScope().Need<SettingsUtil>().DefaultBuildingMode()));
}

void OperationSelectPanel::OnClickSelection0() {
    auto& settings = GetScope().Need<SettingsUtil>();
    settings.Choose(SettingKeys::BuildingMode, settings.DefaultBuildingMode());
    Close();
}

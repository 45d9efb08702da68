#include "view/hud/status/operation_select_panel.h"

#include "view/settings/settings_util.h"

void OperationSelectPanel::OnClickSelection0() {
    GetScope().Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "move_with_camera");
    Close();
}

/*
 * Shows the place in the workers' queue; -1 hides it, while 0 is still shown.
 */
#include "view/hud/building/ui_building_name.h"

#include "engine/base/scope.h"

void UIBuildingName::SetBuildPriority(int priority) {
    priorityText->GetObject().SetActive(priority != -1);
    priorityText->SetKey("等待建造（排队：{0}）", {std::to_string(priority)});
}

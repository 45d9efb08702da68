#include "view/hud/building/ui_building_name.h"

#include "engine/base/scope.h"
#include "sim/data/localization.h"

void UIBuildingName::SetBuildPriority(int priority) {
    priorityText->GetObject().SetActive(priority != -1);
    const auto& texts = GetScope().Need<Localization>();
    priorityText->SetText(texts.Translate("等待建造（排队：{0}）", {std::to_string(priority)}));
}

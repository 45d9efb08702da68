#include "meta/screens/progress/function_unlock_panel.h"

#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void FunctionUnlockPanel::Init(const std::string& functionKey, const std::vector<std::string>& arguments) {
    HeadingText->SetKey("function_" + functionKey, arguments);
    DescText->SetKey("function_desc_" + functionKey);
    IconImg->SetSprite(GetScope().Need<PrefabManager>().GetFunctionIcon(functionKey));
}

void ShowFunctionUnlockedPanel(Scope& scope, const std::string& functionKey,
                               const std::vector<std::string>& arguments) {
    if (functionKey.empty() || functionKey == "empty") return;
    scope.Need<EUIViewManager>().Show<FunctionUnlockPanel>("function_unlock_panel", functionKey, arguments);
}

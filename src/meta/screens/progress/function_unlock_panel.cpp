#include "meta/screens/progress/function_unlock_panel.h"

#include "engine/motion/tweens.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void FunctionUnlockPanel::Init(const std::string& functionKey, const std::vector<std::string>& arguments) {
    const auto& texts = GetScope().Need<Localization>();
    HeadingText->SetText(texts.GetLocalizedStr("function_" + functionKey, arguments));
    DescText->SetText(texts.GetLocalizedStr("function_desc_" + functionKey));
    IconImg->SetSprite(GetScope().Need<PrefabManager>().GetFunctionIcon(functionKey));
}

void FunctionUnlockPanel::OnStart() {
    ContinueText->GetObject().SetActive(false);
    const auto allowClosing = [this] {
        _canClose = true;
        ContinueText->GetObject().SetActive(true);
    };
    GetScope().Need<Tweens>().After(*this, CloseDelay, allowClosing).Unscaled();
}

void FunctionUnlockPanel::OnCloseBtnClicked() {
    if (!_canClose) return;
    ContinueText->GetObject().SetActive(false);
    Close();
}

void ShowFunctionUnlockedPanel(Scope& scope, const std::string& functionKey,
                               const std::vector<std::string>& arguments) {
    if (functionKey.empty() || functionKey == "empty") return;
    const auto panel = scope.Need<EUIViewManager>().ShowUIPanel<FunctionUnlockPanel>("function_unlock_panel");
    if (panel) panel->Init(functionKey, arguments);
}

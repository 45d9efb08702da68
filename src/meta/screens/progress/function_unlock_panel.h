#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Tells in the menu that a function of the game has opened, such as the next level of a difficulty. It stays long
// enough to be seen before a tap closes it.
class FunctionUnlockPanel : public EUIBasePanel {
public:
    Ref<Label> HeadingText, DescText, ContinueText;
    Ref<Image> IconImg;
    float CloseDelay = 0.5f;  // In seconds of real time.

    void Init(const std::string& functionKey, const std::vector<std::string>& arguments);
    void OnCloseBtnClicked();

    RECORD_OF_BASE(FunctionUnlockPanel, EUIBasePanel, HeadingText, DescText, ContinueText, IconImg, CloseDelay)
    HANDLERS(FunctionUnlockPanel, OnCloseBtnClicked)

private:
    void OnStart() override;

    bool _canClose = false;
};

// Not without a key.
void ShowFunctionUnlockedPanel(Scope& scope, const std::string& functionKey, const std::vector<std::string>& arguments);

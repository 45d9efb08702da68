#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

class FunctionUnlockPanel : public EUIBasePanel {
public:
    Ref<Label> HeadingText, DescText;
    Ref<Image> IconImg;

    void Init(const std::string& functionKey, const std::vector<std::string>& arguments);

    RECORD_OF_BASE(FunctionUnlockPanel, EUIBasePanel, HeadingText, DescText, IconImg)
};

// Tells the player that a feature is unlocked. Does nothing if its key is "" or "empty".
void ShowFunctionUnlockedPanel(Scope& scope, const std::string& functionKey, const std::vector<std::string>& arguments);

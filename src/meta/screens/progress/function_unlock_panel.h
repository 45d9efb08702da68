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

// Shows that a function has opened. Does nothing if the key is missing, or is "empty".
void ShowFunctionUnlockedPanel(Scope& scope, const std::string& functionKey, const std::vector<std::string>& arguments);

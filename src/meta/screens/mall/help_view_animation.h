#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "view/ui/framework/animation/simple_panel_animation.h"

// After the panel, its entries slide in one by one, and last comes the button that closes it.
class HelpViewAnimation : public SimplePanelAnimation {
public:
    std::vector<Ref<CanvasGroup>> NodeCanvasGroups;
    Ref<Button> ConfirmButton;

    void PlayBornAnimation() override;

    RECORD_OF_BASE(HelpViewAnimation, SimplePanelAnimation, NodeCanvasGroups, ConfirmButton)
};

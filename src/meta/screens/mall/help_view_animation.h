#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "view/ui/framework/animation/simple_panel_animation.h"

class HelpViewAnimation : public SimplePanelAnimation {
public:
    std::vector<Ref<CanvasGroup>> NodeCanvasGroups;
    Ref<Button> ConfirmButton;

    void PlayBornAnimation() override;

    RECORD_OF_BASE(HelpViewAnimation, SimplePanelAnimation, NodeCanvasGroups, ConfirmButton)
};

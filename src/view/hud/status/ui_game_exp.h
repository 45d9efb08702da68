#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/widgets/basic/progress_bar.h"

// The experience that the player has towards his town's next level.
class UIGameExp : public Component {
public:
    Ref<ProgressBar> bar;
    Ref<Label> amount;
    Ref<UIAnimation> anim;
    float duration = 0.5f;

    RECORD(UIGameExp, bar, amount, anim, duration)

private:
    void Started() override;
    void Refresh();

    float _lastProgress = 0;
};

#pragma once

#include <functional>
#include <vector>

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"

// A few words before the match begins.
class GameStartTip : public Component {
public:
    // Moves the camera to the headquarters, shows the words, and then starts the match.
    static void Show(Scope& scene);

    void Init(std::function<void()> onComplete);
};

class GameStartTipAnimation : public UIAnimation {
public:
    std::vector<Ref<Label>> TextList;

    Tween DoBornAnimation() override;  // The words appear one after the other.

    RECORD_OF_BASE(GameStartTipAnimation, UIAnimation, TextList)
};

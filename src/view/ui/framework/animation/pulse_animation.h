#pragma once

#include "view/ui/framework/animation/ui_animation.h"

class PulseAnimation : public UIAnimation {
public:
    float scale = 1.2f, duration = 0.3f;

    void PlayBornAnimation() override { Pulse(); }
    void PlayShowAnimation() override { Pulse(); }
    void PlayInteractAnimation() override { Pulse(); }
    void PlaySpecialAnimation1() override { Pulse(); }

    RECORD_OF_BASE(PulseAnimation, UIAnimation, scale, duration)

private:
    void Pulse() const;
};

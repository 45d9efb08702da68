#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// Swells for a moment whenever its group of the HUD has news, whatever they are.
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

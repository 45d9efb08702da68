#pragma once

#include "engine/motion/tween.h"
#include "engine/record/record.h"
#include "engine/ui/core/element_part.h"

// Ignores taps on its element for a moment after it appears, against double taps.
class DoubleTapGuard : public ElementPart {
public:
    float seconds = 0.25f;
    Ref<Object> prompt;  // "Tap to continue". Hidden while taps are ignored.

    // Ignores taps for a moment again.
    void Arm();

    void Amend(ElementState& state) const override { state.interactable &= !_armed; }

    RECORD(DoubleTapGuard, seconds, prompt)

private:
    void Created() override { Arm(); }
    void SetArmed(bool armed);

    bool _armed = false;
    Tween _disarming;
};

#pragma once

#include "engine/motion/tween.h"
#include "engine/record/record.h"
#include "engine/ui/core/element_part.h"

// Swallows the taps on its element for a moment after it has appeared. The second half of a double tap would else close
// what the first has opened, or answer a question that the player has not read.
class DoubleTapGuard : public ElementPart {
public:
    float seconds = 0.25f;
    Ref<Object> prompt;  // "Tap to continue": shown from when taps count.

    // From now on, anew.
    void Arm();

    void Amend(ElementState& state) const override { state.interactable &= !_armed; }

    RECORD(DoubleTapGuard, seconds, prompt)

private:
    void Created() override { Arm(); }
    void SetArmed(bool armed);

    bool _armed = false;
    Tween _disarming;
};

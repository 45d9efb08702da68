#pragma once

#include "engine/motion/tween.h"
#include "engine/ui/controls/toggle.h"

// What the player has to agree to before he goes on.
class ConsentToggle : public Component {
public:
    Ref<Toggle> toggle;
    Ref<Object> frame;          // In red, where the agreement is missing.
    Ref<RectTransform> shaken;  // Its own element, unless the template or the screen names another.
    float strength = 5;

    // Without an agreement it shakes and blinks. One that is hidden asks for none.
    bool IsGiven();

    RECORD(ConsentToggle, toggle, frame, shaken, strength)

private:
    void Created() override;
    void TwinkleRedStroke();

    Tween _shake;
};

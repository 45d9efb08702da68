#pragma once

#include "engine/motion/tween.h"
#include "engine/ui/controls/toggle.h"

// A toggle that the player must switch on before he goes on.
class ConsentToggle : public Component {
public:
    Ref<Toggle> toggle;
    Ref<Object> frame;          // Blinks in red if the player has not agreed.
    Ref<RectTransform> shaken;  // The element to shake. If null, shakes this object.
    float strength = 5;

    // Shakes and blinks if the player has not agreed. A hidden toggle counts as agreed.
    bool IsGiven();

    RECORD(ConsentToggle, toggle, frame, shaken, strength)

private:
    void Created() override;
    void TwinkleRedStroke();

    Tween _shake;
};

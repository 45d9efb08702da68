#pragma once

#include "engine/object/ref.h"
#include "engine/ui/paint/sprite.h"

class Button;
class Label;

// How a button that sends a verification code looks while it waits, and afterwards. All may be absent.
struct ResendLook {
    Ref<Label> showIntervalText = {};  // Shown only meanwhile. Without one the button's own label counts.
    SpriteRef ShowSendSmsSprite = {}, HideSendSmsSprite = {};
};

// The button takes no clicks for so many seconds of scaled time, and counts them down, also while it is hidden.
void ShowIntervalBtnText(float seconds, Button& sendButton, ResendLook look = {});

#pragma once

#include "engine/object/ref.h"
#include "engine/ui/paint/sprite.h"

class Button;
class Label;

// The look of a button for verification codes, while it waits and afterwards. Everything is optional.
struct ResendLook {
    // Counts down, and is hidden afterwards. By default, the button's own label counts down.
    Ref<Label> showIntervalText = {};
    SpriteRef ShowSendSmsSprite = {}, HideSendSmsSprite = {};
};

// Disables the button for `seconds` of real time and counts them down.
void ShowIntervalBtnText(float seconds, Button& sendButton, ResendLook look = {});

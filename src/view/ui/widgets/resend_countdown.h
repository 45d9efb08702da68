#pragma once

#include "engine/object/ref.h"
#include "engine/ui/paint/sprite.h"

class Button;
class Label;

// The look of a button for verification codes, while it waits and afterwards. Everything is optional.
struct ResendLook {
    Ref<Label> showIntervalText = {};  // Shown only while it waits. By default, the button's own label counts down.
    SpriteRef ShowSendSmsSprite = {}, HideSendSmsSprite = {};
};

// Disables the button for `seconds` of scaled time and counts them down, even while the button is hidden.
void ShowIntervalBtnText(float seconds, Button& sendButton, ResendLook look = {});

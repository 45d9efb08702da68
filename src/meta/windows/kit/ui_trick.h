#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/input_field.h"

// The eye beside passwords: they are masked until the player taps it, and again as soon as it is hidden.
class UITrick : public Component {
public:
    enum class State { Unclick, Clicked };

    std::vector<Ref<InputField>> ClearOrCipherInputField;
    Ref<Button> button;      // By default that of its own object,
    Ref<Image> SpriteImage;  // and the image of that button.
    std::string UnClickSprite, ClickSprite;
    Ref<Object> ShowOrHideGa;  // Shown with the password. May be absent.

    State MyState() const { return _state; }
    void SetMyState(State state);

    RECORD(UITrick, ClearOrCipherInputField, button, SpriteImage, UnClickSprite, ClickSprite, ShowOrHideGa)

private:
    void Created() override;
    void Disabled() override { SetMyState(State::Unclick); }

    State _state = State::Unclick;
};

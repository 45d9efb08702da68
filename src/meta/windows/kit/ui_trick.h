#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/input_field.h"

// The eye button that shows and masks passwords.
class UITrick : public Component {
public:
    enum class State { Unclick, Clicked };

    std::vector<Ref<InputField>> ClearOrCipherInputField;
    Ref<Button> button;      // By default the button of this object.
    Ref<Image> SpriteImage;  // By default the image of `button`.
    std::string UnClickSprite, ClickSprite;
    Ref<Object> ShowOrHideGa;  // Shown while the passwords are readable. May be null.

    State MyState() const { return _state; }
    void SetMyState(State state);

    RECORD(UITrick, ClearOrCipherInputField, button, SpriteImage, UnClickSprite, ClickSprite, ShowOrHideGa)

private:
    void Created() override;
    void Disabled() override { SetMyState(State::Unclick); }

    State _state = State::Unclick;
};

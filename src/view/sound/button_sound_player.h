#pragma once

#include "engine/record/record.h"
#include "engine/ui/core/pointer_handler.h"

enum class ButtonSound { None, Default, Selection, Negative, LoginBtnClick, BuyBtnClick };

// Not used by the game yet. Gives the button on its object a sound.
class ButtonSoundPlayer : public Component, public PointerHandler {
public:
    ButtonSound ClickSound = ButtonSound::Default;
    ButtonSound PressDownSound = ButtonSound::None;
    ButtonSound PressUpSound = ButtonSound::None;  // Only for a release over the button.
    RECORD(ButtonSoundPlayer, ClickSound, PressDownSound, PressUpSound)

    bool Takes(PointerEvent event, const PointerData&) const override {
        return event == PointerEvent::Down || event == PointerEvent::Up || event == PointerEvent::Click;
    }
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    void Started() override;
    void Play(ButtonSound sound) const;
};

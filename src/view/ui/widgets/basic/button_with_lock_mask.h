#pragma once

#include "engine/ui/controls/button.h"

// A button, and a second one that lies over it while it is locked and can tell the player why.
class ButtonWithLockMask : public Component {
public:
    Ref<Button> ButtonClick, LockMask;

    bool Interactable() const { return ButtonClick->interactable; }
    void SetInteractable(bool interactable);

    void AddButtonClickListener(const Owner& owner, Event<>::Callback action);
    void AddLockMaskClickListener(const Owner& owner, Event<>::Callback action);

    RECORD(ButtonWithLockMask, ButtonClick, LockMask)

private:
    void Created() override { SetInteractable(Interactable()); }
};

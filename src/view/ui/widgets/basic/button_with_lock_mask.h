#pragma once

#include "engine/ui/controls/button.h"

// A button that is covered by a mask while it is locked. A tap on the mask can tell the player why.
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

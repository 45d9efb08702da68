#include "view/ui/widgets/basic/button_with_lock_mask.h"

#include <utility>

void ButtonWithLockMask::SetInteractable(bool interactable) {
    ButtonClick->interactable = interactable;
    LockMask->interactable = !interactable;
    LockMask->GetObject().SetActive(!interactable);  // A mask that is only disabled would still catch taps.
}

void ButtonWithLockMask::AddButtonClickListener(const Owner& owner, Event<>::Callback action) {
    ButtonClick->onClick.Listen(owner, std::move(action));
}

void ButtonWithLockMask::AddLockMaskClickListener(const Owner& owner, Event<>::Callback action) {
    LockMask->onClick.Listen(owner, std::move(action));
}

#include "view/ui/widgets/selection/check_box_text.h"

void CheckBoxText::SetCheckBoxMarked(bool marked) {
    if (_isLocked) return;
    checkBoxBtn->chosen = marked;
    checkBoxBtn->interactable = !marked;
    SetFlag("Marking", marked);
}

void CheckBoxText::SetCheckBoxLocked(bool locked) {
    _isLocked = locked;
    SetFlag("Locking", locked);
}

void CheckBoxText::SetFlag(std::string_view flag, bool set) const {
    if (const Ref<UIAnimator> animator = GetObject().Get<UIAnimator>()) animator->SetFlag(flag, set);
}

void CheckBoxTextAlwaysInteractable::SetCheckBoxMarked(bool marked, bool force) {
    if (_isLocked && !force) return;
    _marked = marked;
    SetFlag("Marking", marked);
}

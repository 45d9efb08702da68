#pragma once

#include <string_view>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animator.h"

// One of several options. The chosen one is marked and cannot be tapped again; a locked one keeps its mark.
class CheckBoxText : public Component {
public:
    Ref<Button> checkBoxBtn;
    Ref<Label> hintText;
    Event<> onCheckBoxClicked;

    void SetText(std::string_view text) { hintText->SetText(text); }
    void SetCheckBoxMarked(bool marked);
    void SetCheckBoxLocked(bool locked);
    void OnClick() { onCheckBoxClicked.Raise(); }

    RECORD(CheckBoxText, checkBoxBtn, hintText, onCheckBoxClicked)
    HANDLERS(CheckBoxText, OnClick)

protected:
    void SetFlag(std::string_view flag, bool set) const;

    bool _isLocked = false;
};

// An option whose button stays enabled: a tap can remove the mark, or open something.
class CheckBoxTextAlwaysInteractable : public CheckBoxText {
public:
    // `force` also changes a locked option.
    void SetCheckBoxMarked(bool marked, bool force = false);
    bool Marked() const { return _marked; }

private:
    bool _marked = false;
};

#pragma once

#include <string_view>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animator.h"

// One of several options. The chosen one cannot be tapped again. A locked option ignores SetCheckBoxMarked.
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

// Not used by the game yet. An option whose button stays enabled while it is marked.
class CheckBoxTextAlwaysInteractable : public CheckBoxText {
public:
    // `force` also changes a locked option.
    void SetCheckBoxMarked(bool marked, bool force = false);
    bool Marked() const { return _marked; }

private:
    bool _marked = false;
};

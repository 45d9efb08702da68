#pragma once

#include <string>
#include <string_view>

#include "engine/screen/input.h"
#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/text/label.h"
#include "engine/ui/text/text_editor.h"

// A text field. Its child "Text" shows the text. Its child "Placeholder" is visible while the field is empty. In a
// template:
//
//     "base": "kit_field", "InputField": {"characterLimit": 100, "onSubmit": "Send"}
class InputField : public Graphic, public PointerHandler {
public:
    int characterLimit = 0;  // 0 for no limit.
    bool multiline = false;  // Enter begins a new line, and Ctrl+Enter submits.
    bool interactable = true;
    bool suggests = false;  // Its text is a proposal: the first press selects all of it.

    // For numbers, codes and addresses, which players often paste with spaces.
    bool dropsSpaces = false;

    Event<std::string> onValueChanged;  // Raised by SetText, too.
    Event<std::string> onSubmit;        // The player has submitted the text.
    Event<std::string> onEndEdit;       // The field has lost the focus, for any reason.

    std::string Text() const;
    void SetText(std::string_view text);  // Cuts the text to the limit.

    // For passwords: the text shows as dots and cannot be copied.
    bool IsMasked() const { return _masked; }
    void SetMasked(bool masked);

    // Sends the keys to this field, until it loses the focus.
    void Focus();
    void Unfocus();
    bool IsFocused() const { return _focused; }
    void SelectAll() { _editor.SelectAll(); }  // The next typed text replaces everything.

    // Whether the player has used the field since it got the focus: by a press, a key or Tab.
    bool IsInUse() const { return _focused && (_isInUse || !_composition.empty()); }

    Ref<Label> TextLabel() const;

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;
    void Amend(ElementState& state) const override;
    void Paint(Painter& painter) override;
    bool ClipChildren(Painter& painter) override;

private:
    void Created() override { SetMasked(_masked); }
    void Updated() override;
    void Disabled() override { Unfocus(); }

    bool CanBeUsed() const;
    void Take(const KeyStroke& stroke);
    void Insert(std::string_view text);
    void Submit();
    void MoveCaretSideways(bool toTheRight, bool byWord, bool selecting);
    void MoveCaretUp(float lines, bool selecting);
    void PressAt(Vector2 pixel);
    size_t PlaceAt(Vector2 pixel) const;

    void Edited(const std::u32string& before);
    void Show();
    size_t ShownCaret() const;
    void ScrollToCaret(Label& label) const;
    Rect InOwnUnits(const Label& label, const Rect& ofLayout) const;

    bool _masked = false;
    bool _isPassword = false;  // Stays true while the player looks at the password.

    TextEditor _editor;
    std::string _composition;  // Text that the input method has not confirmed yet. Shown in place of the selection.
    size_t _compositionLength = 0, _compositionCaret = 0;
    mutable Ref<Label> _label;
    bool _focused = false, _isInUse = false;
    bool _couldBeUsed = false;  // CanBeUsed() in the last frame.
    double _touchedAt = 0, _pressedAt = -1;
    Rect _toldCaret;  // The rectangle that was last passed to Screen::BeginTyping.

public:
    RECORD_OF_BASE(InputField, Graphic, characterLimit, multiline, interactable, suggests, dropsSpaces, _masked,
                   onValueChanged, onSubmit, onEndEdit)
};

// The field that got the focus last. The app has one TypingFocus.
struct TypingFocus {
    Ref<InputField> field;
};

#include "engine/ui/text/input_field.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/text/utf8.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"

namespace {

constexpr float CaretWidth = 2;
constexpr float SamePlace = 44.0f / 720;  // A share of the screen's height.
constexpr double CaretBlinkSeconds = 0.55, DoublePressSeconds = 0.35;

bool IsTab(const KeyStroke& stroke) { return stroke.key == KeyStroke::Text && stroke.text == "\t"; }

// Returns the next or the previous field that a tap could reach.
Ref<InputField> FieldAfter(InputField& own, bool backwards) {
    std::vector<Ref<InputField>> fields = Canvas::RootOf(own.GetObject())->GetObject().GetAllWithin<InputField>();
    std::erase_if(fields, [&](const Ref<InputField>& field) {
        const Vector2 middle = field->GetRectTransform().WorldRect().Center();
        const Ref<Object> hit = own.GetScope().Need<Canvases>().Raycast(middle);
        return field.TryGet() != &own && (!field->interactable || hit.TryGet() != &field->GetObject());
    });
    if (backwards) std::ranges::reverse(fields);
    std::ranges::rotate(fields, std::ranges::find(fields, &own, &Ref<InputField>::TryGet) + 1);
    return fields.front();
}

}  // namespace

std::string InputField::Text() const { return EncodeUtf8(_editor.Characters()); }

void InputField::SetText(std::string_view text) {
    const std::u32string before = _editor.Characters();
    if (DecodeUtf8(text) == before) return;
    _editor.SelectAll();
    Insert(text);
    Edited(before);
}

void InputField::SetMasked(bool masked) {
    _masked = masked;
    _isPassword |= masked;
    Show();
}

void InputField::Focus() {
    if (_focused || !interactable || !IsEnabled() || !GetObject().IsActive()) return;
    Scope& scope = GetScope();
    if (const Ref<InputField> other = std::exchange(scope.Need<TypingFocus>().field, *this)) other->Unfocus();
    if (scope.Need<TypingFocus>().field.TryGet() != this) return;  // A listener of `other` moved the focus.
    _focused = scope.Need<Input>().typing = true;
    _couldBeUsed = CanBeUsed();
    _isInUse = false;
    _touchedAt = scope.Need<FrameClock>().UnscaledTime();
    scope.Need<Screen>().BeginTyping(_toldCaret = GetRectTransform().WorldRect(), _isPassword);
    const Vector2 lastPress = scope.Need<Pointers>().LastPress().position;
    const float reach = SamePlace * float(scope.Need<Screen>().Height());
    scope.Need<Pointers>().pressed.Listen(*this, [this, lastPress, reach](const PointerData& pointer) {
        // A double click that has opened the field's window must not take the focus away again.
        if (!IsInUse() && Distance(pointer.position, lastPress) < reach) return;
        if (!GetRectTransform().Contains(pointer.position, touchMargin)) Unfocus();
    });
}

void InputField::Unfocus() {
    if (!std::exchange(_focused, false)) return;
    Scope& scope = GetScope();
    auto& input = scope.Need<Input>();
    input.typing = false;
    input.strokes.clear();  // Keys that were typed for this field are not meant for the next.
    input.composition.clear();
    scope.Need<Screen>().EndTyping();
    scope.Need<Pointers>().pressed.Erase(*this);
    const std::u32string before = _editor.Characters();
    // Keeps what the player sees, like Enter in an input method.
    if (const std::string composed = std::exchange(_composition, {}); !composed.empty()) Insert(composed);
    _editor.MoveTo(_editor.Caret());
    Show();
    if (_editor.Characters() != before) onValueChanged.Raise(Text());
    onEndEdit.Raise(Text());
}

Ref<Label> InputField::TextLabel() const {
    if (!_label) {
        if (const Ref<Object> child = GetObject().Child("Text")) _label = child->Get<Label>();
    }
    return _label;
}

// An unfocused field leaves a finger's drag to the page, because the player may want to scroll.
bool InputField::Takes(PointerEvent event, const PointerData& pointer) const {
    const bool atOnce = _focused || pointer.finger == PointerData::Mouse;
    return event == PointerEvent::Down || event == PointerEvent::Click ||
           (event == PointerEvent::BeginDrag && atOnce) || event == PointerEvent::Drag;
}

void InputField::OnPointer(PointerEvent event, const PointerData& pointer) {
    if (!interactable || !_composition.empty()) return;
    if (event == PointerEvent::Down && (_focused || pointer.finger == PointerData::Mouse)) PressAt(pointer.position);
    if (event == PointerEvent::Click && !_focused) PressAt(pointer.position);
    if (event == PointerEvent::Drag && _focused) _editor.MoveTo(PlaceAt(pointer.position), true);
}

void InputField::Amend(ElementState& state) const {
    if (!interactable) state.opacity *= 0.75f;
}

void InputField::Paint(Painter& painter) {
    Label& label = *TextLabel();
    ScrollToCaret(label);
    if (!_focused) return;

    Scope& scope = GetScope();
    const auto& theme = scope.Need<Theme>();
    const auto fill = [&](const Rect& area, Color color) {
        painter.Fill(Rect::Between(painter.Snapped(area.Min()), painter.Snapped(area.Max())), color);
    };
    ClipChildren(painter);
    const size_t start = _editor.SelectionStart(),
                 end = _composition.empty() ? _editor.SelectionEnd() : start + _compositionLength;
    label.Layout().ForEachArea(start, end, [&](const Rect& ofLayout) {
        const Rect area = InOwnUnits(label, ofLayout);
        _composition.empty() ? fill(area, theme.ColorOf("selection"))
                             : fill({area.x, area.y, area.width, 1.5f}, label.GetColor());
    });

    const Rect caret = InOwnUnits(label, label.Layout().CaretBefore(ShownCaret()));
    const bool isLit =
        std::fmod(scope.Need<FrameClock>().UnscaledTime() - _touchedAt, 2 * CaretBlinkSeconds) < CaretBlinkSeconds;
    if (isLit && (_editor.Selected().empty() || !_composition.empty()))
        fill({caret.x - CaretWidth / 2, caret.y, CaretWidth, caret.height}, label.GetColor());
    painter.Pop();

    const Rect onScreen = Rect::Between(painter.OnScreen(caret.Min()), painter.OnScreen(caret.Max()));
    if (std::exchange(_toldCaret, onScreen) != onScreen) scope.Need<Screen>().BeginTyping(onScreen, _isPassword);
}

bool InputField::ClipChildren(Painter& painter) {
    const Ref<Label> label = TextLabel();
    if (!label) return false;
    const Rect window =
        InOwnUnits(*label, Rect::Between(label->scroll, label->scroll + label->GetRectTransform().Size()));
    painter.PushClip(Edges{-CaretWidth, -CaretWidth, -CaretWidth, -CaretWidth}.Inside(window));
    return true;
}

void InputField::Updated() {
    if (!_focused) return;
    const bool canBeUsed = CanBeUsed();
    if (std::exchange(_couldBeUsed, canBeUsed) && !canBeUsed) return Unfocus();

    auto& input = GetScope().Need<Input>();
    Ref<InputField> taker(*this);
    for (const KeyStroke& stroke : std::exchange(input.strokes, {})) {
        if (taker && taker->_focused) taker->Take(stroke);
        if (IsTab(stroke)) taker = GetScope().Need<TypingFocus>().field;
    }
    if (!_focused) return;
    _compositionCaret = size_t(std::max(input.compositionCaret, 0));
    if (input.composition == _composition) return;
    _composition = input.composition;
    Show();
}

bool InputField::CanBeUsed() const { return interactable && GetRectTransform().IsInReach(); }

void InputField::Take(const KeyStroke& stroke) {
    auto& screen = GetScope().Need<Screen>();
    const std::u32string before = _editor.Characters();
    const bool byWord = stroke.control && !_masked;
    _isInUse = true;
    if (IsTab(stroke)) {
        const Ref<InputField> next = FieldAfter(*this, stroke.shift);
        next->Focus();
        next->_isInUse = true;
        return next->_editor.SelectAll();
    }
    switch (stroke.key) {
        case KeyStroke::Text:
            Insert(stroke.text);
            break;
        case KeyStroke::Left:
            MoveCaretSideways(false, byWord, stroke.shift);
            break;
        case KeyStroke::Right:
            MoveCaretSideways(true, byWord, stroke.shift);
            break;
        case KeyStroke::Up:
            MoveCaretUp(1, stroke.shift);
            break;
        case KeyStroke::Down:
            MoveCaretUp(-1, stroke.shift);
            break;
        case KeyStroke::Home:
            _editor.MoveTo(stroke.control ? 0 : TextLabel()->Layout().StartOfLine(_editor.Caret()), stroke.shift);
            break;
        case KeyStroke::End:
            _editor.MoveTo(stroke.control ? size_t(-1) : TextLabel()->Layout().EndOfLine(_editor.Caret()),
                           stroke.shift);
            break;
        case KeyStroke::Backspace:
            _editor.Erase(TextEditor::Back, byWord);
            break;
        case KeyStroke::Delete:
            _editor.Erase(TextEditor::Forward, byWord);
            break;
        case KeyStroke::SelectAll:
            _editor.SelectAll();
            break;
        case KeyStroke::Paste:
            if (const std::string pasted = screen.Clipboard(); !pasted.empty()) Insert(pasted);
            break;
        case KeyStroke::Copy:
        case KeyStroke::Cut:
            if (_masked || _editor.Selected().empty()) break;
            screen.SetClipboard(EncodeUtf8(_editor.Selected()));
            if (stroke.key == KeyStroke::Cut) Insert({});
            break;
        case KeyStroke::Escape:
            return Unfocus();
        case KeyStroke::Enter:
            if (!multiline || stroke.control) return Submit();
            Insert("\n");
    }
    Edited(before);
}

void InputField::Insert(std::string_view text) {
    _editor.limit = size_t(std::max(characterLimit, 0));
    _editor.multiline = multiline;
    _editor.dropsSpaces = dropsSpaces;
    _editor.Insert(DecodeUtf8(text));
}

// Gives up the focus first, so that a listener can take it back or pass it on.
void InputField::Submit() {
    Unfocus();
    onSubmit.Raise(Text());
}

void InputField::MoveCaretSideways(bool toTheRight, bool byWord, bool selecting) {
    const TextLayout& layout = TextLabel()->Layout();
    const bool endsSelection = !selecting && !_editor.Selected().empty();
    if (!byWord && !endsSelection) return _editor.MoveTo(layout.CaretBeside(_editor.Caret(), toTheRight), selecting);
    const bool isForward = toTheRight != layout.IsRightToLeft();
    _editor.Move(isForward ? TextEditor::Forward : TextEditor::Back, byWord, selecting);
}

void InputField::MoveCaretUp(float lines, bool selecting) {
    const TextLayout& layout = TextLabel()->Layout();
    const Rect caret = layout.CaretBefore(_editor.Caret());
    _editor.MoveTo(layout.CaretNear(caret.Center() + Vector2{0, lines * caret.height}), selecting);
}

void InputField::PressAt(Vector2 pixel) {
    const size_t place = PlaceAt(pixel);
    const bool isFirst = !_focused;
    Focus();
    _isInUse = true;
    _touchedAt = GetScope().Need<FrameClock>().UnscaledTime();
    const bool isQuick = _touchedAt - std::exchange(_pressedAt, _touchedAt) < DoublePressSeconds;
    if (suggests && (isFirst || isQuick)) return _editor.SelectAll();
    const bool isSecond = isQuick && place == _editor.Caret();
    if (!isSecond) return _editor.MoveTo(place);
    _masked ? _editor.SelectAll() : _editor.SelectWordAt(place);
}

size_t InputField::PlaceAt(Vector2 pixel) const {
    const Label& label = *TextLabel();
    return label.Layout().CaretNear(label.GetRectTransform().FromScreen(pixel) - label.LayoutOrigin());
}

void InputField::Edited(const std::u32string& before) {
    _touchedAt = GetScope().Need<FrameClock>().UnscaledTime();
    _pressedAt = -1;  // Two presses with typing between them are no double press.
    if (_editor.Characters() == before) return;
    Show();
    onValueChanged.Raise(Text());
}

void InputField::Show() {
    std::u32string shown = _editor.Characters();
    const std::u32string composed = DecodeUtf8(_composition);
    _compositionLength = composed.size();
    if (!composed.empty()) shown.replace(_editor.SelectionStart(), _editor.Selected().size(), composed);
    if (_masked) shown.assign(shown.size(), U'•');

    if (const Ref<Object> placeholder = GetObject().Child("Placeholder")) placeholder->SetActive(shown.empty());
    if (const Ref<Label> label = TextLabel()) {
        label->isBeingTyped = true;
        label->SetRichText(false);
        label->SetWrap(multiline);
        label->SetText(EncodeUtf8(shown));
    }
}

size_t InputField::ShownCaret() const {
    if (_composition.empty()) return _editor.Caret();
    return _editor.SelectionStart() + std::min(_compositionCaret, _compositionLength);
}

// Scrolls just enough to show the caret. Without the focus, shows the beginning.
void InputField::ScrollToCaret(Label& label) const {
    const TextLayout& layout = label.Layout();
    const Vector2 room = label.GetRectTransform().Size();
    const Rect first = layout.CaretBefore(0), last = layout.CaretBefore(size_t(-1));
    const Rect caret = _focused ? layout.CaretBefore(ShownCaret()) : first;
    Vector2& scroll = label.scroll;
    scroll.x = std::min(scroll.x, std::max({first.x - room.x, last.x - room.x, 0.0f}));
    scroll.x = std::max(std::min(scroll.x, caret.x), caret.x - room.x);
    if (!multiline) return;
    scroll.y = std::max(scroll.y, std::min(last.y, 0.0f));
    scroll.y = std::max(std::min(scroll.y, caret.y), caret.Max().y - room.y);
}

Rect InputField::InOwnUnits(const Label& label, const Rect& ofLayout) const {
    const Vector3 pivot = label.GetObject().LocalPosition();
    const Vector2 origin = Vector2{pivot.x, pivot.y} + label.LayoutOrigin();
    return Rect::Between(origin + ofLayout.Min(), origin + ofLayout.Max());
}

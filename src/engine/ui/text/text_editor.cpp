#include "engine/ui/text/text_editor.h"

#include "engine/ui/font/character_kinds.h"

namespace {

// Whether a character is an accent or a variation selector, and so belongs to the character before it.
bool JoinsPreviousCharacter(char32_t character) {
    return (character >= 0x300 && character <= 0x36F) || (character >= 0xFE00 && character <= 0xFE0F);
}

}  // namespace

std::u32string_view TextEditor::Selected() const {
    return std::u32string_view(_characters).substr(SelectionStart(), SelectionEnd() - SelectionStart());
}

void TextEditor::MoveTo(size_t place, bool selecting) {
    _caret = std::min(place, _characters.size());
    if (!selecting) _anchor = _caret;
}

void TextEditor::SelectAll() {
    _anchor = 0;
    _caret = _characters.size();
}

void TextEditor::SelectWordAt(size_t place) {
    MoveTo(place);
    while (_anchor > 0 && !IsWhiteSpace(_characters[_anchor - 1])) --_anchor;
    while (_caret < _characters.size() && !IsWhiteSpace(_characters[_caret])) ++_caret;
}

void TextEditor::Move(Direction direction, bool byWord, bool selecting) {
    if (!selecting && _anchor != _caret) return MoveTo(direction == Back ? SelectionStart() : SelectionEnd());
    MoveTo(PlaceAfterStep(direction, byWord), selecting);
}

void TextEditor::Insert(std::u32string_view characters) {
    const size_t start = SelectionStart(), replaced = Selected().size(), kept = _characters.size() - replaced;
    std::u32string accepted;
    for (const char32_t character : characters) {
        if (dropsSpaces && IsWhiteSpace(character)) continue;
        if (limit > 0 && kept + accepted.size() >= limit) break;
        if (character == U'\n' || character == U'\t') {
            accepted += multiline ? character : U' ';
        } else if (!IsControlCharacter(character)) {
            accepted += character;
        }
    }
    _characters.replace(start, replaced, accepted);
    MoveTo(start + accepted.size());
}

void TextEditor::Erase(Direction direction, bool byWord) {
    if (_anchor == _caret) _caret = PlaceAfterStep(direction, byWord);
    Insert({});
}

size_t TextEditor::PlaceAfterStep(Direction direction, bool byWord) const {
    size_t place = _caret;
    const size_t last = direction == Back ? 0 : _characters.size();
    const auto step = [&] { direction == Back ? --place : ++place; };
    const auto isSpaceAhead = [&] { return IsWhiteSpace(_characters[direction == Back ? place - 1 : place]); };
    if (byWord) {
        while (place != last && isSpaceAhead()) step();
        while (place != last && !isSpaceAhead()) step();
    } else if (place != last) {
        step();
        while (place != last && JoinsPreviousCharacter(_characters[place])) step();
    }
    return place;
}

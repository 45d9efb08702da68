#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// A text with its caret and its selection. Place 0 is before the first character, place 1 after it.
class TextEditor {
public:
    size_t limit = 0;  // The largest number of characters. 0 means no limit.
    bool multiline = false;
    bool dropsSpaces = false;  // Also drops tabs and line breaks.

    const std::u32string& Characters() const { return _characters; }

    size_t Caret() const { return _caret; }
    size_t SelectionStart() const { return std::min(_anchor, _caret); }
    size_t SelectionEnd() const { return std::max(_anchor, _caret); }
    std::u32string_view Selected() const;

    void MoveTo(size_t place, bool selecting = false);
    void SelectAll();
    void SelectWordAt(size_t place);

    // Moves the caret by a character or a word. If `selecting` is true, extends the selection. Otherwise an existing
    // selection ends, and the caret moves to its start or end.
    enum Direction { Back, Forward };
    void Move(Direction direction, bool byWord, bool selecting);

    // Replaces the selection with as much of the text as the limit allows.
    // Without `multiline`, line breaks and tabs become spaces. Drops other control characters.
    void Insert(std::u32string_view characters);

    // Erases the selection or, without a selection, a character or a word.
    void Erase(Direction direction, bool byWord = false);

private:
    size_t PlaceAfterStep(Direction direction, bool byWord) const;

    std::u32string _characters;
    size_t _anchor = 0, _caret = 0;  // The selection is between them.
};

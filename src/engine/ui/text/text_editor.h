#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// A text with its caret and its selection. Places are between characters, from 0.
class TextEditor {
public:
    size_t limit = 0;  // The number of characters; 0 for no limit.
    bool multiline = false;

    const std::u32string& Characters() const { return _characters; }

    size_t Caret() const { return _caret; }
    size_t SelectionStart() const { return std::min(_anchor, _caret); }
    size_t SelectionEnd() const { return std::max(_anchor, _caret); }
    std::u32string_view Selected() const;

    void MoveTo(size_t place, bool selecting = false);
    void SelectAll();
    void SelectWordAt(size_t place);

    // Moves by one character or one word. Without `selecting`, ends a selection and moves to its start or its end.
    enum Direction { Back, Forward };
    void Move(Direction direction, bool byWord, bool selecting);

    // Replaces the selection, with as much as the limit allows. Control characters are dropped. In a single line, line
    // breaks and tabs become spaces.
    void Insert(std::u32string_view characters);

    // Erases the selection or, without a selection, a character or a word.
    void Erase(Direction direction, bool byWord = false);

private:
    size_t PlaceAfterStep(Direction direction, bool byWord) const;

    std::u32string _characters;
    size_t _anchor = 0, _caret = 0;  // Where the selection began, and where it ends.
};

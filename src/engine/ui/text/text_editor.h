#pragma once

#include <algorithm>
#include <string>
#include <string_view>

// A text that is being edited, with its caret and its selection. Places lie between characters, from 0.
class TextEditor {
public:
    size_t limit = 0;  // Of characters; 0 for no limit.
    bool multiline = false;

    const std::u32string& Characters() const { return _characters; }

    size_t Caret() const { return _caret; }
    size_t SelectionStart() const { return std::min(_anchor, _caret); }
    size_t SelectionEnd() const { return std::max(_anchor, _caret); }
    std::u32string_view Selected() const;

    void MoveTo(size_t place, bool selecting = false);
    void SelectAll();
    void SelectWordAt(size_t place);

    // One character or one word on, or to that end of a selection which is given up.
    enum Direction { Back, Forward };
    void Move(Direction direction, bool byWord, bool selecting);

    // In place of the selection, as much as the limit allows. Control characters are dropped; in a single line, line
    // breaks and tabs become spaces.
    void Insert(std::u32string_view characters);

    // The selection, or else a character or a word.
    void Erase(Direction direction, bool byWord = false);

private:
    size_t PlaceAfterStep(Direction direction, bool byWord) const;

    std::u32string _characters;
    size_t _anchor = 0, _caret = 0;  // Where the selection began, and where it ends.
};

#include "engine/ui/font/line_breaks.h"

#include <unicode/ubrk.h>

#include <algorithm>
#include <memory>

#include "engine/text/unicode.h"
#include "engine/ui/font/character_kinds.h"

namespace {

// Finds the words of a text, or the parts between which a line can end. Each thread keeps its splitters, because
// opening one takes ten times as long as splitting a label's text.
class TextSplitter {
public:
    TextSplitter(UBreakIteratorType type, const char* language) {
        UErrorCode failure = U_ZERO_ERROR;
        _iterator.reset(ubrk_open(type, language, nullptr, 0, &failure));
    }

    // Calls visit(first, end) for the code units [first, end) of each part.
    template <typename Visitor>
    void ForEachPart(const std::u16string& text, Visitor visit) const {
        UErrorCode failure = U_ZERO_ERROR;
        if (_iterator) ubrk_setText(_iterator.get(), text.data(), int32_t(text.size()), &failure);
        if (!_iterator || U_FAILURE(failure)) return;
        for (int first = 0, end; (end = ubrk_next(_iterator.get())) != UBRK_DONE; first = end)
            visit(size_t(first), size_t(end));
    }

private:
    struct Close {
        void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
    };
    std::unique_ptr<UBreakIterator, Close> _iterator;
};

// Forbids line breaks inside Chinese words: those in `ownWords`, and short ones from a dictionary.
void KeepWordsWhole(const std::u32string& characters, std::span<const std::u32string> ownWords,
                    std::vector<LineBreak>& breaks) {
    constexpr size_t LongestWord = 4;
    if (std::ranges::count_if(characters, IsIdeograph) < 2) return;
    for (const std::u32string& word : ownWords) {
        for (size_t place = 0; (place = characters.find(word, place)) != characters.npos; place += word.size())
            std::fill_n(breaks.begin() + ptrdiff_t(place), word.size() - 1, LineBreak::Never);
    }
    std::u16string text(characters.size(), u' ');
    std::ranges::transform(characters, text.begin(),
                           [](char32_t character) { return IsIdeograph(character) ? char16_t(character) : u' '; });
    thread_local const TextSplitter words(UBRK_WORD, "zh");
    words.ForEachPart(text, [&](size_t first, size_t end) {
        const bool isWord = text[first] != u' ' && end - first <= LongestWord;
        if (isWord) std::fill(breaks.begin() + ptrdiff_t(first), breaks.begin() + ptrdiff_t(end) - 1, LineBreak::Never);
    });
}

// Forbids line breaks between a number and the Chinese character or bracket after it, and in short bracketed texts.
void KeepPhrasesWhole(const std::u32string& characters, std::vector<LineBreak>& breaks) {
    constexpr size_t LongestInBrackets = 6;
    constexpr char32_t Ordinal = 0x7B2C;  // Comes before the digits of an ordinal number.
    for (size_t place = 0; place < characters.size(); ++place) {
        const char32_t character = characters[place], next = characters[place + 1];
        size_t end = place;
        if ((IsDigit(character) && (IsIdeograph(next) || next == U'（')) || (character == Ordinal && IsDigit(next))) {
            end = place + 1;
        } else if (IsOneOf(U"（《「『【“", character)) {
            const auto inside = std::u32string_view(characters).substr(place, LongestInBrackets + 2);
            const size_t closing = inside.find_first_of(U"）》」』】”");
            if (closing != inside.npos) end = place + closing;
        }
        std::replace(breaks.begin() + ptrdiff_t(place), breaks.begin() + ptrdiff_t(end), LineBreak::Allowed,
                     LineBreak::Never);
    }
}

// Forbids a line break between two Chinese characters if the second would be alone in a paragraph's last line.
void LeaveNoCharacterAlone(const std::u32string& characters, std::vector<LineBreak>& breaks) {
    size_t last = 0;  // The last place where a new line of the paragraph may begin.
    for (size_t place = 0; place < characters.size(); ++place) {
        if (breaks[place] == LineBreak::Allowed) last = place + 1;
        if (breaks[place] != LineBreak::Forced && place + 1 < characters.size()) continue;
        const bool isAlone = IsIdeograph(characters[last]) && !IsIdeograph(characters[last + 1]);
        if (last > 0 && IsIdeograph(characters[last - 1]) && isAlone) breaks[last - 1] = LineBreak::Never;
        last = 0;
    }
}

}  // namespace

std::vector<LineBreak> FindLineBreaks(const MarkedText& text, std::span<const std::u32string> ownWords) {
    thread_local const TextSplitter anyLines(UBRK_LINE, "en"), chineseLines(UBRK_LINE, "zh");
    const std::u32string& characters = text.characters;
    const bool chinese = std::ranges::any_of(characters, IsIdeograph);
    std::vector<LineBreak> breaks(characters.size(), LineBreak::Never);
    size_t next = 0, unit = 0;  // The next character, and the number of code units before it.
    bool isIndent = true;
    (chinese ? chineseLines : anyLines).ForEachPart(ToUtf16(characters), [&](size_t, size_t end) {
        for (; unit < end; ++next) {
            unit += characters[next] > 0xFFFF ? 2 : 1;
            isIndent = isIndent && IsWhiteSpace(characters[next]);
        }
        const char32_t last = characters[next - 1];
        // An icon stays with a word or a number right after it, and an ellipsis with the word before it.
        const bool holdsOn = last == MarkedText::SpriteCharacter || characters[next] == U'…';
        if (IsLineEnd(last)) {
            breaks[next - 1] = LineBreak::Forced;
            isIndent = true;
        } else if (!holdsOn && !isIndent && next < characters.size()) {
            breaks[next - 1] = LineBreak::Allowed;
        }
    });
    if (chinese && !text.isBeingTyped) {
        KeepWordsWhole(characters, ownWords, breaks);
        KeepPhrasesWhole(characters, breaks);
        LeaveNoCharacterAlone(characters, breaks);
    }
    return breaks;
}

#include "engine/ui/font/shaped_text.h"

#include <linebreak.h>
#include <unicode/ubrk.h>

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

namespace {

bool IsLineEnd(char32_t character) {
    return (character >= U'\n' && character <= U'\r') || character == 0x85 || character == 0x2028 ||
           character == 0x2029;
}

bool IsIdeograph(char32_t character) { return character >= 0x3400 && character <= 0x9FFF; }

bool IsOneOf(std::u32string_view marks, char32_t character) { return marks.find(character) != marks.npos; }

// Whether a punctuation mark needs a Chinese font in a Chinese text.
bool HasChineseForm(char32_t character) { return IsOneOf(U"“”…—·", character); }

bool IsDigit(char32_t character) { return character >= U'0' && character <= U'9'; }

// Forbids line breaks inside Chinese words: those in `ownWords`, and short ones from a dictionary.
void KeepWordsWhole(const std::u32string& characters, std::span<const std::u32string> ownWords,
                    std::vector<ShapedText::Break>& breaks) {
    constexpr int LongestWord = 4;
    struct Close {
        void operator()(UBreakIterator* words) const { ubrk_close(words); }
    };
    if (std::ranges::count_if(characters, IsIdeograph) < 2) return;
    for (const std::u32string& word : ownWords) {
        for (size_t place = 0; (place = characters.find(word, place)) != characters.npos; place += word.size())
            std::fill_n(breaks.begin() + ptrdiff_t(place), word.size() - 1, ShapedText::Break::Never);
    }
    std::u16string text(characters.size(), u' ');
    std::ranges::transform(characters, text.begin(),
                           [](char32_t character) { return IsIdeograph(character) ? char16_t(character) : u' '; });
    UErrorCode failure = U_ZERO_ERROR;
    const std::unique_ptr<UBreakIterator, Close> words(
        ubrk_open(UBRK_WORD, "zh", text.data(), int32_t(text.size()), &failure));
    if (U_FAILURE(failure)) return;  // Without the dictionary, only `ownWords` stay whole.
    for (int first = 0, end; (end = ubrk_next(words.get())) != UBRK_DONE; first = end) {
        const bool isWord = text[size_t(first)] != u' ' && end - first <= LongestWord;
        if (isWord) std::fill(breaks.begin() + first, breaks.begin() + end - 1, ShapedText::Break::Never);
    }
}

// Forbids line breaks between a number and the next Chinese character, and in short bracketed texts.
void KeepPhrasesWhole(const std::u32string& characters, std::vector<ShapedText::Break>& breaks) {
    constexpr size_t LongestInBrackets = 6;
    constexpr char32_t Ordinal = 0x7B2C;  // Comes before the digits of an ordinal number.
    for (size_t place = 0; place < characters.size(); ++place) {
        const char32_t character = characters[place], next = characters[place + 1];
        size_t end = place;
        if ((IsDigit(character) && IsIdeograph(next)) || (character == Ordinal && IsDigit(next))) {
            end = place + 1;
        } else if (IsOneOf(U"（《「『【“", character)) {
            const auto inside = std::u32string_view(characters).substr(place, LongestInBrackets + 2);
            const size_t closing = inside.find_first_of(U"）》」』】”");
            if (closing != inside.npos) end = place + closing;
        }
        std::replace(breaks.begin() + place, breaks.begin() + end, ShapedText::Break::Allowed,
                     ShapedText::Break::Never);
    }
}

// Forbids a line break between two Chinese characters if the second would be alone in a paragraph's last line.
void LeaveNoCharacterAlone(const std::u32string& characters, std::vector<ShapedText::Break>& breaks) {
    size_t last = 0;  // The last place where a new line of the paragraph may begin.
    for (size_t place = 0; place < characters.size(); ++place) {
        if (breaks[place] == ShapedText::Break::Allowed) last = place + 1;
        if (breaks[place] != ShapedText::Break::Forced && place + 1 < characters.size()) continue;
        const bool isAlone = IsIdeograph(characters[last]) && !IsIdeograph(characters[last + 1]);
        if (last > 0 && IsIdeograph(characters[last - 1]) && isAlone) breaks[last - 1] = ShapedText::Break::Never;
        last = 0;
    }
}

std::vector<ShapedText::Break> FindLineBreaks(const MarkedText& text, bool chinese,
                                              std::span<const std::u32string> ownWords) {
    using Break = ShapedText::Break;
    [[maybe_unused]] static const bool prepared = (init_linebreak(), true);
    const std::vector<utf32_t> characters(text.characters.begin(), text.characters.end());
    if (characters.empty()) return {};
    std::vector<char> found(characters.size());
    set_linebreaks_utf32(characters.data(), characters.size(), chinese ? "zh" : "en", found.data());

    std::vector<Break> breaks(characters.size(), Break::Never);
    for (size_t place = 0; place < characters.size(); ++place) {
        const char32_t character = characters[place];
        if (found[place] == LINEBREAK_MUSTBREAK && IsLineEnd(character)) breaks[place] = Break::Forced;
        // An icon stays with a word or a number right after it, and an ellipsis with the word before it.
        const bool holdsOn = character == MarkedText::SpriteCharacter || text.characters[place + 1] == U'…';
        if (found[place] == LINEBREAK_ALLOWBREAK && !holdsOn) breaks[place] = Break::Allowed;
    }
    if (chinese && !text.isBeingTyped) {
        KeepWordsWhole(text.characters, ownWords, breaks);
        KeepPhrasesWhole(text.characters, breaks);
        LeaveNoCharacterAlone(text.characters, breaks);
    }
    return breaks;
}

class TextShaper {
public:
    TextShaper(ShapedText& text, const FontFiles& regular, const FontFiles& bold, Fonts& fonts)
        : _text(text), _characters(text.marked.characters), _regular(regular), _bold(bold), _fonts(fonts) {}

    void Shape(std::span<const std::u32string> ownWords) {
        _text.breakAfter = FindLineBreaks(_text.marked, _chinese, ownWords);
        _text.glyphs.reserve(_characters.size());
        for (size_t next = 0; next < _characters.size();) {
            if (IsSprite(next)) {
                AddSprite(next++);
            } else if (const FontFace* face = FaceOf(next)) {
                const size_t end = EndOfRun(next, face);
                face->Shape(_characters, std::exchange(next, end), end, _text.glyphs);
            } else {
                AddBlank(next++);
            }
        }
        if (_chinese) TightenPunctuation();
        ShapeEllipsis();
    }

private:
    bool IsSprite(size_t character) const {
        const auto& sprites = _text.marked.sprites;
        return _spriteCount < sprites.size() && sprites[_spriteCount].character == character;
    }

    const FontFace* FaceOf(size_t place) const {
        const char32_t character = _characters[place];
        if (IsControlCharacter(character)) return nullptr;
        const auto prefer = _chinese && HasChineseForm(character) ? Fonts::Prefer::Last : Fonts::Prefer::First;
        return _fonts.FaceFor(_text.marked.LookOf(place).bold ? _bold : _regular, character, prefer);
    }

    // Returns the end of the characters that are shaped together with the one at `first`.
    size_t EndOfRun(size_t first, const FontFace* face) const {
        // Limits the number of characters: many accents on one letter take quadratic time.
        constexpr size_t Long = 128, Longest = 256;
        const auto& looks = _text.marked.lookNumbers;
        size_t end = first + 1;
        for (; end < _characters.size() && end - first < Longest; ++end) {
            if (end - first >= Long && _text.breakAfter[end - 1] != ShapedText::Break::Never) break;
            if (looks[end] != looks[first] || IsSprite(end) || FaceOf(end) != face) break;
        }
        return end;
    }

    // Sprites touch each other, so that they can form numbers. They keep a small gap to letters.
    void AddSprite(size_t place) {
        const auto gapTo = [&](size_t other) {
            const bool isLetter = other < _characters.size() && !IsWhiteSpace(_characters[other]) &&
                                  _characters[other] != MarkedText::SpriteCharacter;
            return isLetter ? 0.12f : 0.0f;
        };
        const Vector2 size = _text.sprites[_spriteCount]->Size();
        const float before = gapTo(place - 1), width = ShapedText::SpriteHeight * size.x / size.y;
        _text.glyphs.push_back(
            {nullptr, _spriteCount++, uint32_t(place), before + width + gapTo(place + 1), {before, 0}, true});
    }

    void AddBlank(size_t place) {
        _text.glyphs.push_back({nullptr, 0, uint32_t(place), _characters[place] == U'\t' ? 1.0f : 0.0f, {}});
    }

    // Removes the empty right half of a Chinese punctuation mark before certain other marks.
    void TightenPunctuation() {
        for (ShapedGlyph& glyph : _text.glyphs) {
            if (glyph.advance == 1 && IsOneOf(U"。，、：；！？）》」』】”", _characters[glyph.character]) &&
                IsOneOf(U"。，、：；）》」』】”（《「『【“", _characters[glyph.character + 1])) {
                glyph.advance = 0.5f;
            }
        }
    }

    void ShapeEllipsis() {
        std::vector<ShapedGlyph> glyphs;
        if (const FontFace* face = _fonts.FaceFor(_regular, U'…')) face->Shape(U"…", 0, 1, glyphs);
        if (!glyphs.empty()) _text.ellipsis = glyphs.front();
    }

    ShapedText& _text;
    const std::u32string& _characters;
    const FontFiles &_regular, &_bold;
    Fonts& _fonts;
    const bool _chinese = std::ranges::any_of(_characters, IsIdeograph);
    uint32_t _spriteCount = 0;
};

}  // namespace

bool IsWhiteSpace(char32_t character) {
    return character == U' ' || character == U'\t' || character == 0xA0 || character == 0x3000 ||
           (character >= 0x2000 && character <= 0x200A) || IsLineEnd(character);
}

bool IsControlCharacter(char32_t character) {
    return character < 0x20 || (character >= 0x7F && character < 0xA0) || IsLineEnd(character);
}

ShapedText ShapeText(MarkedText text, std::string_view font, const Theme& theme, Fonts& fonts, Sprites& sprites) {
    ShapedText shaped;
    shaped.marked = std::move(text);
    for (const auto& sprite : shaped.marked.sprites) shaped.sprites.push_back(sprites.GetInline(sprite.name));
    const FontFiles& regular = theme.FontOf(font);
    TextShaper(shaped, regular, regular.bold.empty() ? regular : theme.FontOf(regular.bold), fonts)
        .Shape(theme.WholeWords());
    return shaped;
}

#include "engine/ui/font/shaped_text.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <string>
#include <utility>

#include "engine/ui/font/character_kinds.h"
#include "engine/ui/font/writing_direction.h"

namespace {

// Whether a punctuation mark needs a Chinese font in a Chinese text.
bool HasChineseForm(char32_t character) { return IsOneOf(U"“”…—·", character); }

// Whether a character only joins or changes its neighbours.
bool IsInvisible(char32_t character) {
    return u_hasBinaryProperty(UChar32(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

// Accents, and the vowel signs of some scripts.
bool IsMark(char32_t character) { return U_GET_GC_MASK(UChar32(character)) & U_GC_M_MASK; }

class TextShaper {
public:
    TextShaper(ShapedText& text, const FontFiles& regular, const FontFiles& bold, Fonts& fonts)
        : _text(text), _characters(text.marked.characters), _regular(regular), _bold(bold), _fonts(fonts) {}

    void Shape(std::span<const std::u32string> ownWords) {
        _text.breakAfter = FindLineBreaks(_text.marked, ownWords);
        _text.glyphs.reserve(_characters.size());
        ChooseFaces();
        for (size_t next = 0; next < _characters.size();) {
            if (IsSprite(next)) {
                AddSprite(next++);
            } else if (const FontFace* face = _faces[next]) {
                const size_t end = EndOfRun(next);
                face->Shape(_characters, next, end, LevelOf(next) % 2 == 1, _text.glyphs);
                next = end;
            } else {
                AddBlank(next++);
            }
        }
        for (ShapedGlyph& glyph : _text.glyphs) glyph.level = LevelOf(glyph.character);
        if (_chinese) TightenPunctuation();
        ShapeEllipsis();
    }

private:
    bool IsSprite(size_t character) const {
        const auto& sprites = _text.marked.sprites;
        return _spriteCount < sprites.size() && sprites[_spriteCount].character == character;
    }

    uint8_t LevelOf(size_t place) const { return _levels.empty() ? 0 : _levels[place]; }

    // A mark needs the face of its letter, and emoji that are joined into one need the same face. A keycap gives its
    // own face to the digit before it.
    void ChooseFaces() {
        constexpr char32_t FirstMark = 0x300, Joiner = 0x200D, Keycap = 0x20E3;
        _faces.reserve(_characters.size());
        size_t letter = 0;
        for (size_t place = 0; place < _characters.size(); ++place) {
            const char32_t character = _characters[place];
            const FontFace* before = _faces.empty() ? nullptr : _faces.back();
            const bool isJoined = place > 0 && _characters[place - 1] == Joiner;
            const bool staysWithIt =
                before && character >= FirstMark &&
                (IsInvisible(character) || ((isJoined || IsMark(character)) && before->Has(character)));
            _faces.push_back(staysWithIt ? before : FaceOf(place));
            if (before && character == Keycap && _faces.back()->Has(_characters[letter]))
                std::fill(_faces.begin() + ptrdiff_t(letter), _faces.end(), _faces.back());
            if (!staysWithIt) letter = place;
        }
    }

    const FontFace* FaceOf(size_t place) const {
        const char32_t character = _characters[place];
        if (IsControlCharacter(character)) return nullptr;
        const auto prefer = _chinese && HasChineseForm(character) ? Fonts::Prefer::Last : Fonts::Prefer::First;
        return _fonts.FaceFor(_text.marked.LookOf(place).bold ? _bold : _regular, character, prefer);
    }

    // Returns the end of the characters that are shaped together with the one at `first`.
    size_t EndOfRun(size_t first) const {
        // Limits the number of characters: many accents on one letter take quadratic time.
        constexpr size_t Long = 128, Longest = 256;
        const auto& looks = _text.marked.lookNumbers;
        size_t end = first + 1;
        for (; end < _characters.size() && end - first < Longest; ++end) {
            if (end - first >= Long && _text.breakAfter[end - 1] != LineBreak::Never) break;
            if (looks[end] != looks[first] || IsSprite(end) || _faces[end] != _faces[first]) break;
            if (LevelOf(end) != LevelOf(first)) break;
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
        if (const FontFace* face = _fonts.FaceFor(_regular, U'…')) face->Shape(U"…", 0, 1, false, glyphs);
        if (!glyphs.empty()) _text.ellipsis = glyphs.front();
    }

    ShapedText& _text;
    const std::u32string& _characters;
    const FontFiles &_regular, &_bold;
    Fonts& _fonts;
    const bool _chinese = std::ranges::any_of(_characters, IsIdeograph);
    const std::vector<uint8_t> _levels = FindWritingLevels(_characters);
    std::vector<const FontFace*> _faces;  // One for each character. Null for control characters.
    uint32_t _spriteCount = 0;
};

}  // namespace

ShapedText ShapeText(MarkedText text, std::string_view font, const Theme& theme, Fonts& fonts, Sprites& sprites) {
    ShapedText shaped;
    shaped.marked = std::move(text);
    for (const auto& sprite : shaped.marked.sprites) shaped.sprites.push_back(sprites.GetInline(sprite.name));
    const FontFiles& regular = theme.FontOf(font);
    TextShaper(shaped, regular, regular.bold.empty() ? regular : theme.FontOf(regular.bold), fonts)
        .Shape(theme.WholeWords());
    return shaped;
}

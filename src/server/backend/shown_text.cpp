#include "server/backend/shown_text.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>

#include <cstdint>
#include <stdexcept>

#include "engine/text/strings.h"
#include "engine/text/utf8.h"

namespace {

bool IsLineBreak(char32_t character) {
    return character == U'\n' || character == U'\v' || character == U'\f' || character == 0x85 || character == 0x2028 ||
           character == 0x2029;
}

// Also true for direction marks, which could turn the game's own text after a name, and for noncharacters.
bool IsControl(UChar32 character) {
    return u_charType(character) == U_CONTROL_CHAR || u_hasBinaryProperty(character, UCHAR_BIDI_CONTROL) ||
           U_IS_UNICODE_NONCHAR(character);
}

bool IsBlank(UChar32 character) {
    constexpr UChar32 BrailleBlank = 0x2800;
    return (U_GET_GC_MASK(character) & U_GC_Z_MASK) || character == BrailleBlank;
}

// Includes joiners and emoji selectors, and private characters, which have no glyph.
bool IsInvisible(UChar32 character) {
    constexpr UChar32 NullNotehead = 0x1D159;
    return u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
           (U_GET_GC_MASK(character) & (U_GC_CF_MASK | U_GC_CO_MASK)) || character == NullNotehead;
}

bool IsAccent(UChar32 character) { return U_GET_GC_MASK(character) & (U_GC_MN_MASK | U_GC_ME_MASK); }

// Turns a full-width letter or sign into ASCII.
char32_t WithoutWidth(char32_t character) {
    return character >= U'！' && character <= U'～' ? character - (U'！' - U'!') : character;
}

std::string Composed(std::string_view text) {
    UErrorCode failure = U_ZERO_ERROR;
    std::string composed;
    icu::StringByteSink<std::string> sink(&composed);
    const icu::Normalizer2* form = icu::Normalizer2::getNFCInstance(failure);
    if (U_SUCCESS(failure)) form->normalizeUTF8(0, {text.data(), int32_t(text.size())}, sink, nullptr, failure);
    if (U_FAILURE(failure)) throw std::runtime_error(u_errorName(failure));
    return composed;
}

}  // namespace

std::string ShownText(std::string_view text, TextKind kind) {
    constexpr int MostAccents = 3;  // A Hebrew letter with all its points has three.
    std::u32string shown;
    int accents = 0;
    for (char32_t character : DecodeUtf8(text)) {
        if (IsLineBreak(character)) {
            character = kind == TextKind::Paragraph ? U'\n' : U' ';
        } else if (IsControl(character)) {
            continue;
        }
        if (kind == TextKind::Name) {
            if (IsInvisible(character)) continue;
            character = IsBlank(character) ? U' ' : WithoutWidth(character);
            if (character == U' ' && shown.ends_with(U' ')) continue;
        }
        if (IsAccent(character)) {
            if (++accents > MostAccents) continue;
        } else if (!IsInvisible(character)) {
            accents = 0;
        }
        shown += character;
    }
    const std::string result = EncodeUtf8(shown);
    return kind == TextKind::Name ? Composed(Miscs::Trim(result)) : result;
}

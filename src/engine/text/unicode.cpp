/*
 * Converts between UTF-8, UTF-16 and UTF-32, with UTF-32 characters as the step between.
 * DecodeTextFile picks the encoding by the byte order mark; DecodeWide then builds the characters,
 * and EncodeUtf8 writes them out. Text without a wide mark is passed on as it is, without a check
 * that it is UTF-8.
 */
#include "engine/text/unicode.h"

#include <algorithm>
#include <cstdint>

#include "engine/text/utf8.h"

namespace {

// Marks with zero bytes are given an explicit length, since a view of a plain literal would end at
// the first zero.
struct WideEncoding {
    std::string_view mark;  // The byte order mark. Its length is the size of a code unit.
    bool bigEndian;
};

// UTF-32 first: its little-endian mark begins with that of UTF-16.
constexpr WideEncoding WideEncodings[] = {
    {{"\xFF\xFE\0\0", 4}, false}, {{"\0\0\xFE\xFF", 4}, true}, {"\xFF\xFE", false}, {"\xFE\xFF", true}};

std::u32string DecodeWide(std::string_view bytes, const WideEncoding& encoding) {
    const size_t size = encoding.mark.size();
    std::u32string characters;
    // Starts behind the mark. An incomplete unit at the end is dropped.
    for (size_t at = size; at + size <= bytes.size(); at += size) {
        char32_t unit = 0;
        // Puts the most significant byte first: the little-endian bytes 3D D8 are read from the
        // back and give 0xD83D.
        for (size_t i = 0; i < size; ++i)
            unit = unit << 8 | uint8_t(bytes[at + (encoding.bigEndian ? i : size - 1 - i)]);
        const bool endsPair =
            (unit & ~0x3FFu) == 0xDC00 && !characters.empty() && (characters.back() & ~0x3FFu) == 0xD800;
        // 0xD83D followed by 0xDE00 becomes 0x10000 + 0xF400 + 0x200 = 0x1F600. Half a pair alone
        // is kept here, and EncodeUtf8 turns it into U+FFFD.
        if (endsPair) {
            characters.back() = 0x10000 + ((characters.back() & 0x3FF) << 10) + (unit & 0x3FF);
        } else {
            characters += unit;
        }
    }
    return characters;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) { return ToUtf16(DecodeUtf8(text)); }

std::u16string ToUtf16(std::u32string_view characters) {
    std::u16string units;
    units.reserve(characters.size());
    for (const char32_t character : characters) {
        // The high half has to come first: 0x1F600 gives 0xD83D, then 0xDE00.
        if (character > 0xFFFF) units += char16_t(0xD800 + ((character - 0x10000) >> 10));
        units += char16_t(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character);
    }
    return units;
}

bool HasRightToLeftLetters(std::u32string_view characters) {
    // The blocks of Unicode that are reserved for these scripts.
    return std::ranges::any_of(characters, [](char32_t character) {
        // The third range stops before 0xFEFF, so a byte order mark does not count as a letter.
        return character >= 0x590 &&
               (character < 0x900 || (character >= 0xFB1D && character < 0xFE00) ||
                (character >= 0xFE70 && character < 0xFEFF) || (character >= 0x10800 && character < 0x11000) ||
                (character >= 0x1E800 && character < 0x1F000));
    });
}

std::string DecodeTextFile(std::string_view bytes) {
    for (const WideEncoding& encoding : WideEncodings) {
        if (bytes.starts_with(encoding.mark)) return EncodeUtf8(DecodeWide(bytes, encoding));
    }
    return std::string(WithoutByteOrderMark(bytes));
}

/*
 * Converts between UTF-8 and UTF-32 characters and checks UTF-8. DecodeUtf8 and IsUtf8 both call
 * TakeUtf8Character until the text is used up, so they agree on what is invalid.
 */
#include "engine/text/utf8.h"

#include <bit>
#include <cstdint>

namespace {

constexpr char32_t ReplacementCharacter = 0xFFFD;

bool IsUnicodeScalar(char32_t code) { return code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF); }

size_t Utf8SizeOf(char32_t code) { return code < 0x80 ? 1 : code < 0x800 ? 2 : code < 0x10000 ? 3 : 4; }

// Needs a text that is not empty. On failure only the first byte is gone, so reading resumes at
// the next one, and IsUtf8 can tell the failure by that single byte.
char32_t TakeUtf8Character(std::string_view& text) {
    const auto lead = uint8_t(text.front());
    text.remove_prefix(1);
    if (lead < 0x80) return lead;

    const size_t size = size_t(std::countl_one(lead));
    // The leading ones of the first byte give the size. A single one marks a continuation byte,
    // which cannot begin a character.
    if (size < 2 || size > 4 || size - 1 > text.size()) return ReplacementCharacter;
    // Keeps the bits behind the size mark: for three bytes, 0x7F >> 3 is 0x0F.
    char32_t code = lead & (0x7Fu >> size);
    for (const char next : text.substr(0, size - 1)) {
        if ((next & 0xC0) != 0x80) return ReplacementCharacter;
        code = code << 6 | char32_t(next & 0x3F);
    }
    // The second test refuses encodings that are longer than needed: C0 80 gives 0, which fits in
    // one byte.
    if (!IsUnicodeScalar(code) || Utf8SizeOf(code) != size) return ReplacementCharacter;
    text.remove_prefix(size - 1);
    return code;
}

}  // namespace

std::u32string DecodeUtf8(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters += TakeUtf8Character(text);
    return characters;
}

bool IsUtf8(std::string_view text) {
    while (!text.empty()) {
        const size_t before = text.size();
        // An invalid byte is read as U+FFFD. If the text really contains U+FFFD, that character takes three bytes.
        if (TakeUtf8Character(text) == ReplacementCharacter && before - text.size() == 1) return false;
    }
    return true;
}

std::string EncodeUtf8(std::u32string_view characters) {
    constexpr uint8_t LeadBySize[] = {0, 0x00, 0xC0, 0xE0, 0xF0};
    std::string text;
    for (char32_t code : characters) {
        if (!IsUnicodeScalar(code)) code = ReplacementCharacter;
        const size_t size = Utf8SizeOf(code);
        // 0xE9 takes two bytes: 0xC0 | 3 is C3, then 0x80 | 0x29 is A9.
        text += char(LeadBySize[size] | code >> 6 * (size - 1));
        for (size_t left = size - 1; left > 0; --left) text += char(0x80 | (code >> 6 * (left - 1) & 0x3F));
    }
    return text;
}

#include "engine/text/unicode.h"

#include <bit>
#include <cstdint>

namespace {

// Takes it from the front of the text.
char32_t TakeUtf8Character(std::string_view& text) {
    const auto first = uint8_t(text[0]);
    text.remove_prefix(1);
    if (first < 0x80) return first;
    const size_t following = size_t(std::countl_one(first)) - 1;
    if (following < 1 || following > 3 || following > text.size()) return 0xFFFD;
    char32_t character = first & (0x3F >> following);
    for (const char byte : text.substr(0, following)) {
        if ((byte & 0xC0) != 0x80) return 0xFFFD;
        character = character << 6 | (byte & 0x3F);
    }
    text.remove_prefix(following);
    return character;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    while (!text.empty()) {
        const char32_t character = TakeUtf8Character(text);
        if (character > 0xFFFF) units += char16_t(0xD800 + ((character - 0x10000) >> 10));
        units += char16_t(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character);
    }
    return units;
}

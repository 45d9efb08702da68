#include "engine/text/unicode.h"

#include "engine/text/utf8.h"

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    for (const char32_t character : DecodeUtf8(text)) {
        if (character > 0xFFFF) units += char16_t(0xD800 + ((character - 0x10000) >> 10));
        units += char16_t(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character);
    }
    return units;
}

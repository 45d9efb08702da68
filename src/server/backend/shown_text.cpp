#include "server/backend/shown_text.h"

#include "engine/text/utf8.h"
#include "server/backend/sensitive_words.h"

namespace {

bool IsControl(char32_t character) {
    const auto isWithin = [&](char32_t first, char32_t last) { return character >= first && character <= last; };
    const bool isOfText = isWithin(0, 0x1F) || isWithin(0x7F, 0x9F) || isWithin(0x2028, 0x2029);
    const bool isOfDirection =
        character == 0x61C || isWithin(0x200E, 0x200F) || isWithin(0x202A, 0x202E) || isWithin(0x2066, 0x2069);
    return (isOfText && character != '\n') || isOfDirection;
}

}  // namespace

std::string ShownText(const ServerContent& content, std::string_view text) {
    std::u32string characters = DecodeUtf8(text);
    std::erase_if(characters, IsControl);
    return ReplaceSensitiveWords(content, EncodeUtf8(characters));
}

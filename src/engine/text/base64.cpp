#include "engine/text/base64.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <stdexcept>

namespace {

constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto ValueOf = [] {
    std::array<int8_t, 256> values{};
    values.fill(-1);
    for (size_t value = 0; value < Alphabet.size(); ++value) values[uint8_t(Alphabet[value])] = int8_t(value);
    return values;
}();

}  // namespace

std::string EncodeBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t at = 0; at < bytes.size(); at += 3) {
        uint32_t group = 0;
        for (size_t i = at; i < at + 3; ++i) group = group << 8 | (i < bytes.size() ? uint8_t(bytes[i]) : 0);
        for (int shift = 18; shift >= 0; shift -= 6) text += Alphabet[group >> shift & 63];
    }
    for (size_t missing = (3 - bytes.size() % 3) % 3; missing > 0; --missing) text[text.size() - missing] = '=';
    return text;
}

std::string EncodeBase64Url(std::string_view bytes) {
    std::string text = EncodeBase64(bytes);
    std::erase(text, '=');
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text;
}

std::string DecodeBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    size_t count = 0, padding = 0;
    for (const char character : text) {
        if (character == ' ' || character == '\n' || character == '\r' || character == '\t') continue;
        const int value = character == '=' ? 0 : ValueOf[uint8_t(character)];
        if (value < 0 || (padding > 0 && character != '=')) throw std::invalid_argument("not Base64");
        padding += character == '=';
        bits = bits << 6 | value;
        if (++count % 4 == 0) bytes.append({char(bits >> 16), char(bits >> 8), char(bits)});
    }
    if (count % 4 != 0 || padding > 2) throw std::invalid_argument("not Base64");
    bytes.erase(bytes.size() - padding);
    return bytes;
}

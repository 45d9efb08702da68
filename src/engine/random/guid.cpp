#include "engine/random/guid.h"

#include <charconv>
#include <random>

#include "engine/text/bytes.h"

namespace {

constexpr size_t GuidHyphens[] = {8, 13, 18, 23};

}  // namespace

Guid Guid::NewGuid() {
    std::random_device random;
    Guid guid;
    for (uint8_t& byte : guid.bytes) byte = uint8_t(random());
    guid.bytes[6] = 0x40 | (guid.bytes[6] & 0x0F);  // RFC 4122, version 4.
    guid.bytes[8] = 0x80 | (guid.bytes[8] & 0x3F);  // The usual variant.
    return guid;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
    std::string digits(text);
    if (text.size() == 36) {
        for (const size_t place : GuidHyphens) {
            if (text[place] != '-') return std::nullopt;
        }
        std::erase(digits, '-');
    }
    if (digits.size() != 32) return std::nullopt;
    Guid guid;
    const char* pair = digits.data();
    for (uint8_t& byte : guid.bytes) {
        if (std::from_chars(pair, pair + 2, byte, 16).ptr != pair + 2) return std::nullopt;
        pair += 2;
    }
    return guid;
}

std::string Guid::ToString() const {
    std::string text = Miscs::ToHex({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    for (const size_t place : GuidHyphens) text.insert(place, 1, '-');
    return text;
}

#include "engine/cipher/hashes.h"

#include <array>
#include <vector>

#include "engine/cipher/cipher.h"
#include "engine/text/base64.h"
#include "engine/text/bytes.h"
#include "engine/text/strings.h"
#include "engine/text/unicode.h"

namespace {

constexpr auto StringHashTable = [] {
    constexpr uint32_t Polynomial = 0x04C11DB7;
    std::array<uint32_t, 256> table{};
    for (uint32_t index = 0; index < table.size(); ++index) {
        uint32_t entry = index << 24;
        for (int bit = 0; bit < 8; ++bit) entry = entry << 1 ^ (entry >> 31 ? Polynomial : 0);
        table[index] = entry;
    }
    return table;
}();

std::string RepeatedDigest(HashKind kind, std::string_view data, int times) {
    const auto digest = kind == HashKind::MD5 ? Md5 : kind == HashKind::SHA1 ? Sha1 : Sha256;
    std::string bytes(times > 0 ? digest(data) : data);
    for (; times > 1; --times) bytes = digest(bytes);
    return bytes;
}

}  // namespace

std::string GetHashFromString(HashKind kind, std::string_view data, int hashTime) {
    const std::string digits = Miscs::ToHex(RepeatedDigest(kind, data, hashTime));
    if (kind != HashKind::MD5) return Miscs::ToUpper(digits);
    return digits.size() < 32 ? std::string(32 - digits.size(), '0').append(digits) : digits;
}

std::string GetBase64HashFromString(std::string_view data, int hashTime, size_t cut) {
    std::string text = EncodeBase64(RepeatedDigest(HashKind::MD5, data, hashTime));
    return text.erase(text.size() - cut);
}

uint32_t StringHash::Hash(std::span<const uint8_t> bytes) {
    uint32_t hash = 0;
    for (const uint8_t byte : bytes) hash = StringHashTable[(hash ^ byte) & 0xFF] ^ hash >> 8;
    return hash;
}

uint32_t StringHash::Hash(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    return Hash(std::vector<uint8_t>(units.begin(), units.end()));
}

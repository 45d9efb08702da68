#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Digests as texts. `hashTime` says how often the digest is taken, each time of the last one's bytes; below 1 the data
// stand for it.

enum class HashKind { MD5, SHA1, SHA256 };

// Hexadecimal: MD5 in lower case and at least 32 digits long, SHA in upper case.
std::string GetHashFromString(HashKind kind, std::string_view data, int hashTime = 1);

// MD5 in Base64 without its last `cut` characters; two are the padding. Throws std::out_of_range when there are fewer.
std::string GetBase64HashFromString(std::string_view data, int hashTime = 1, size_t cut = 2);

// 32 bits that the identity servers work out too. No standard CRC: its table and its steps run in opposite directions.
namespace StringHash {

uint32_t Hash(std::span<const uint8_t> bytes);
uint32_t Hash(std::string_view text);  // Of the low bytes of its UTF-16 units.

}  // namespace StringHash

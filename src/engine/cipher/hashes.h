#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Digests as text. `hashTime` is the number of rounds: each round after the first hashes the previous digest's bytes.
// If it is below 1, the data itself is used instead of a digest.

enum class HashKind { MD5, SHA1, SHA256 };

// Hexadecimal: MD5 in lower case and at least 32 digits long, SHA in upper case.
std::string GetHashFromString(HashKind kind, std::string_view data, int hashTime = 1);

// MD5 in Base64 without its last `cut` characters, by default without the padding. Throws std::out_of_range if `cut` is
// too large.
std::string GetBase64HashFromString(std::string_view data, int hashTime = 1, size_t cut = 2);

// The 32-bit hash of the identity servers. It looks like a CRC-32, but no standard CRC gives the same values.
namespace StringHash {

uint32_t Hash(std::span<const uint8_t> bytes);
uint32_t Hash(std::string_view text);  // Hashes the low bytes of its UTF-16 units.

}  // namespace StringHash

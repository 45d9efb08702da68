#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Digests as text. `hashTime` is the number of rounds. Each further round hashes the previous digest.

enum class HashKind { MD5, SHA1, SHA256 };

// Hexadecimal: MD5 in lower case, SHA in upper case.
std::string GetHashFromString(HashKind kind, std::string_view data, int hashTime = 1);

// MD5 in Base64 without its last `cut` characters, by default without the padding.
std::string GetBase64HashFromString(std::string_view data, int hashTime = 1, size_t cut = 2);

// A 32-bit hash similar to CRC-32, but with different results.
namespace StringHash {

uint32_t Hash(std::span<const uint8_t> bytes);
uint32_t Hash(std::string_view text);  // Hashes the low byte of each UTF-16 unit.

}  // namespace StringHash

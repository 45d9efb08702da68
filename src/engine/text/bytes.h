#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Miscs {

// Returns the value's bytes in little-endian order.
std::array<uint8_t, 4> ToBytes(int32_t value);

// Reads four little-endian bytes. Throws std::out_of_range if fewer are left at `offset`.
int32_t ToInt(std::span<const uint8_t> bytes, size_t offset);

// Writes each byte as two lower-case digits.
std::string ToHex(std::string_view bytes);

// Protects against small input that decompresses to gigabytes.
inline constexpr size_t MaxDecompressedBytes = 64 << 20;

// Compresses bytes to gzip.
std::vector<uint8_t> Compress(std::span<const uint8_t> bytes);
// Throws std::invalid_argument for invalid data, and for results above `limit` bytes.
std::vector<uint8_t> Decompress(std::span<const uint8_t> compressed, size_t limit = MaxDecompressedBytes);
// Compresses a text to gzip in Base64.
std::string Compress(std::string_view text);
std::string Decompress(std::string_view text, size_t limit = MaxDecompressedBytes);

// Gzip without Base64, for binary data in a string.
std::string Gzip(std::string_view bytes);
std::string Gunzip(std::string_view compressed, size_t limit = MaxDecompressedBytes);

}  // namespace Miscs

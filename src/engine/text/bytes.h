#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Miscs {

// The lowest byte first.
std::array<uint8_t, 4> ToBytes(int32_t value);

// Throws std::out_of_range when there are no four bytes at `offset`.
int32_t ToInt(std::span<const uint8_t> bytes, size_t offset);

// Two digits for each byte, in lower case.
std::string ToHex(std::string_view bytes);

// A few kilobytes of gzip can stand for gigabytes.
inline constexpr size_t MaxDecompressedBytes = 64 << 20;

// Bytes as a gzip stream, of which several may stand one after the other, and a text as the Base64 of one, to be copied
// and pasted. What cannot be decompressed, or not within `limit` bytes, throws std::invalid_argument.
std::vector<uint8_t> Compress(std::span<const uint8_t> bytes);
std::vector<uint8_t> Decompress(std::span<const uint8_t> compressed, size_t limit = MaxDecompressedBytes);
std::string Compress(std::string_view text);
std::string Decompress(std::string_view text, size_t limit = MaxDecompressedBytes);

// Gzip for bytes that are held in a string, such as the body of a request: no Base64.
std::string Gzip(std::string_view bytes);
std::string Gunzip(std::string_view compressed, size_t limit = MaxDecompressedBytes);

}  // namespace Miscs

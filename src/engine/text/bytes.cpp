#include "engine/text/bytes.h"

#include <zlib.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "engine/text/base64.h"

namespace {

constexpr int GzipFormat = 16;  // Added to zlib's window bits, it selects the gzip format.

std::span<const uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

std::string_view TextOf(const std::vector<uint8_t>& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace

std::array<uint8_t, 4> Miscs::ToBytes(int32_t value) {
    return {uint8_t(value), uint8_t(value >> 8), uint8_t(value >> 16), uint8_t(value >> 24)};
}

int32_t Miscs::ToInt(std::span<const uint8_t> bytes, size_t offset) {
    if (bytes.size() < 4 || offset > bytes.size() - 4) throw std::out_of_range("a number has four bytes");
    return int32_t(bytes[offset] | bytes[offset + 1] << 8 | bytes[offset + 2] << 16 |
                   uint32_t(bytes[offset + 3]) << 24);
}

std::string Miscs::ToHex(std::string_view bytes) {
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    for (const uint8_t byte : BytesOf(bytes)) text.append({digits[byte >> 4], digits[byte & 15]});
    return text;
}

std::vector<uint8_t> Miscs::Compress(std::span<const uint8_t> bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, MAX_WBITS + GzipFormat, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY);
    std::vector<uint8_t> compressed(deflateBound(&stream, bytes.size()));
    stream.next_in = const_cast<uint8_t*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    stream.next_out = compressed.data();
    stream.avail_out = uInt(compressed.size());
    deflate(&stream, Z_FINISH);
    compressed.resize(stream.total_out);
    deflateEnd(&stream);
    return compressed;
}

std::vector<uint8_t> Miscs::Decompress(std::span<const uint8_t> compressed, size_t limit) {
    z_stream stream{};
    stream.next_in = const_cast<uint8_t*>(compressed.data());
    stream.avail_in = uInt(compressed.size());
    inflateInit2(&stream, MAX_WBITS + GzipFormat);
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);

    std::vector<uint8_t> bytes(std::min(compressed.size() * 4, limit));
    size_t size = 0;
    for (;;) {
        stream.next_out = bytes.data() + size;
        stream.avail_out = uInt(bytes.size() - size);
        const int state = inflate(&stream, Z_FINISH);
        size = bytes.size() - stream.avail_out;
        if (size > limit) throw std::invalid_argument("too large when it is decompressed");
        if (state == Z_STREAM_END) {
            if (stream.avail_in == 0) break;
            inflateReset(&stream);  // Another gzip stream follows.
        } else if (stream.avail_out > 0) {
            throw std::invalid_argument("not a whole gzip stream");
        } else {
            bytes.resize(std::min(bytes.size() * 2, limit) + 1);
        }
    }
    bytes.resize(size);
    return bytes;
}

std::string Miscs::Compress(std::string_view text) { return EncodeBase64(Gzip(text)); }

std::string Miscs::Decompress(std::string_view text, size_t limit) { return Gunzip(DecodeBase64(text), limit); }

std::string Miscs::Gzip(std::string_view bytes) { return std::string(TextOf(Compress(BytesOf(bytes)))); }

std::string Miscs::Gunzip(std::string_view compressed, size_t limit) {
    return std::string(TextOf(Decompress(BytesOf(compressed), limit)));
}

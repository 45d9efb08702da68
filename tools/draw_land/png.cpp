#include "png.h"

#include <zlib.h>

#include <fstream>
#include <stdexcept>
#include <string>

namespace {

std::string BigEndian(uint32_t number) {
    return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

std::string Chunk(std::string content) {
    const std::string length = BigEndian(uint32_t(content.size() - 4));  // Of what follows the chunk's name.
    const auto bytes = reinterpret_cast<const Bytef*>(content.data());
    return length + content + BigEndian(uint32_t(crc32(0, bytes, uInt(content.size()))));
}

}  // namespace

void WritePng(const std::filesystem::path& path, int width, const std::vector<Color>& pixels) {
    std::string rows;
    for (size_t place = 0; place < pixels.size(); ++place) {
        if (place % size_t(width) == 0) rows += '\0';  // The row is not filtered.
        for (const float part : {pixels[place].r, pixels[place].g, pixels[place].b}) rows += char(part * 255 + 0.5f);
    }
    uLongf size = compressBound(rows.size());
    std::string packed(size, '\0');
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()), rows.size());
    packed.resize(size);

    const uint32_t height = uint32_t(pixels.size()) / uint32_t(width);
    std::ofstream file(path, std::ios::binary);
    file << "\x89PNG\r\n\x1a\n"
         << Chunk("IHDR" + BigEndian(uint32_t(width)) + BigEndian(height) + std::string("\x8\x2\0\0\0", 5))
         << Chunk("IDAT" + packed) << Chunk("IEND");
    if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

/*
 * Stores a picture as its width and height, followed by its pixels as one zstd frame. Unpacking
 * checks the two parts against each other before it allocates memory for the pixels.
 */
#include "engine/draw/packed_picture.h"

#include <zstd.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace {

constexpr int PackingLevel = 9;  // A lower level would not unpack faster.

struct PackedSize {
    uint16_t width, height;

    // Widens before multiplying, since 65535 * 65535 does not fit in an int.
    size_t Bytes() const { return size_t(width) * height * sizeof(Rgba); }
};

}  // namespace

std::string PackPicture(const Texture& picture) {
    const PackedSize size = {uint16_t(picture.Width()), uint16_t(picture.Height())};
    // Reserves room for the worst case. The real size is known only after compressing.
    std::string packed(sizeof(size) + ZSTD_compressBound(size.Bytes()), '\0');
    std::memcpy(packed.data(), &size, sizeof(size));
    packed.resize(sizeof(size) + ZSTD_compress(&packed[sizeof(size)], packed.size() - sizeof(size),
                                               picture.Bytes().data(), size.Bytes(), PackingLevel));
    return packed;
}

Texture UnpackPicture(std::string_view packed) {
    PackedSize size = {};
    std::memcpy(&size, packed.data(), std::min(packed.size(), sizeof(size)));
    packed.remove_prefix(std::min(packed.size(), sizeof(size)));
    // The compressed data knows its size, too. A damaged `size` alone could claim gigabytes.
    const bool isSound = ZSTD_getFrameContentSize(packed.data(), packed.size()) == size.Bytes();
    std::vector<uint8_t> bytes(isSound ? size.Bytes() : 0);
    // Mismatched sizes and pictures without pixels both leave `bytes` empty. A zstd error code is
    // a huge number, so it never equals the expected size.
    if (bytes.empty() || ZSTD_decompress(bytes.data(), bytes.size(), packed.data(), packed.size()) != bytes.size())
        throw std::runtime_error("it is no packed picture");
    return Texture::FromBytes(size.width, size.height, std::move(bytes));
}

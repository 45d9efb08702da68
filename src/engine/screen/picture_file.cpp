#include "engine/screen/picture_file.h"

#include <png.h>

#include <stdexcept>

#include "engine/base/log.h"

namespace {

png_image PngImageOf(const Texture& picture) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture.Width());
    image.height = png_uint_32(picture.Height());
    image.format = PNG_FORMAT_RGBA;
    return image;
}

}  // namespace

bool SavePng(const Texture& picture, const std::filesystem::path& file) {
    png_image image = PngImageOf(picture);
    // The row length is negative, because a PNG begins with the top row and a texture with the bottom one.
    if (png_image_write_to_file(&image, file.c_str(), false, picture.Bytes().data(), -4 * picture.Width(), nullptr)) {
        return true;
    }
    LogError("{}: {}", file.string(), image.message);
    return false;
}

std::string EncodePng(const Texture& picture) {
    png_image image = PngImageOf(picture);
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, false, picture.Bytes().data(), -4 * picture.Width(),
                                   nullptr)) {
        throw std::invalid_argument(image.message);
    }
    bytes.resize(size);
    return bytes;
}

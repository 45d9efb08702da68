#include "engine/screen/picture_file.h"

#include <png.h>

#include "engine/base/log.h"

bool SavePng(const Texture& picture, const std::filesystem::path& file) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(picture.Width());
    image.height = png_uint_32(picture.Height());
    image.format = PNG_FORMAT_RGBA;
    // A negative row length: the file begins at the top.
    if (png_image_write_to_file(&image, file.c_str(), false, picture.Bytes().data(), -4 * picture.Width(), nullptr)) {
        return true;
    }
    LogError("{}: {}", file.string(), image.message);
    return false;
}

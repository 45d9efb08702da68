/*
 * Keeps a picture's pixels in one byte array, layer after layer and row after row, with 8-bit or
 * float channels. Holds checks the coordinates, and Place turns them into a byte offset. Unless
 * FromBytes supplies the array, it stays empty until the first write, which allocates all layers
 * as zeros. Colors go through Write, which drops the GPU's copy, while SetPatch keeps it and
 * widens the range of rows that the copy lacks.
 */
#include "engine/draw/texture.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

constexpr size_t PreciseBytes = sizeof(Color);

// Clamping keeps 1.2 from wrapping around. 0.5 becomes 127.5, which rounds to 128.
uint8_t ToByte(float part) { return uint8_t(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); }

}  // namespace

Texture::Texture(int width, int height, TextureOptions options) : _width(width), _height(height), _options(options) {}

Texture::Texture(int width, int height, std::span<const Color> colors, TextureOptions options)
    : Texture(width, height, options) {
    SetPixels(colors);
}

Texture Texture::FromBytes(int width, int height, std::vector<uint8_t> bytes) {
    Texture texture(width, height);
    texture._bytes = std::move(bytes);
    return texture;
}

Color Texture::Pixel(int x, int y, int layer) const {
    if (_bytes.empty() || !Holds(x, y, layer)) return {0, 0, 0, 0};
    const uint8_t* bytes = &_bytes[Place(x, y, layer)];
    if (!_options.precise) return {bytes[0] / 255.0f, bytes[1] / 255.0f, bytes[2] / 255.0f, bytes[3] / 255.0f};
    Color color;
    std::memcpy(&color, bytes, PreciseBytes);
    return color;
}

void Texture::SetPixel(int x, int y, Color color, int layer) {
    if (Holds(x, y, layer)) Write(Place(x, y, layer), {&color, 1});
}

void Texture::SetPixels(std::span<const Color> colors, int layer) {
    // Surplus colors are cut off, or they would run into the next layer.
    const size_t room = size_t(_width) * _height;
    if (Holds(0, 0, layer)) Write(Place(0, 0, layer), colors.first(std::min(colors.size(), room)));
}

void Texture::SetPatch(int x, int y, int width, std::span<const Rgba> pixels) {
    const int height = width > 0 ? int(pixels.size()) / width : 0;
    if (height == 0 || _options.precise || !Holds(x, y, 0) || !Holds(x + width - 1, y + height - 1, 0)) return;
    if (_bytes.empty()) _bytes.resize(Place(0, 0, _options.layers));
    for (int row = 0; row < height; ++row)
        std::memcpy(&_bytes[Place(x, y + row, 0)], &pixels[size_t(row) * width], width * sizeof(Rgba));
    // A _patchedTo of 0 means that no rows are pending. Patching rows 2 to 3 and then 10 to 11
    // gives the range [2, 12), including the rows between.
    _patchedFrom = _patchedTo > 0 ? std::min(_patchedFrom, y) : y;
    _patchedTo = std::max(_patchedTo, y + height);
}

bool Texture::Holds(int x, int y, int layer) const {
    return x >= 0 && x < _width && y >= 0 && y < _height && layer >= 0 && layer < _options.layers;
}

size_t Texture::Place(int x, int y, int layer) const {
    // In a 4 by 3 texture with 8-bit channels, x 2, y 1 and layer 1 give ((3 + 1) * 4 + 2) * 4 =
    // 72.
    return ((size_t(layer) * _height + y) * _width + x) * (_options.precise ? PreciseBytes : 4);
}

void Texture::Write(size_t place, std::span<const Color> colors) {
    if (_bytes.empty()) _bytes.resize(Place(0, 0, _options.layers));
    _onGpu.reset();
    if (_options.precise) {
        std::memcpy(&_bytes[place], colors.data(), colors.size_bytes());
        return;
    }
    for (const Color& color : colors) {
        for (const float part : {color.r, color.g, color.b, color.a}) _bytes[place++] = ToByte(part);
    }
}

#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/gpu_copy.h"
#include "engine/math/color.h"

// A pixel: red, green, blue and opacity.
using Rgba = std::array<uint8_t, 4>;

enum class TextureFilter { Point, Smooth, SmoothWithMipmaps };

struct TextureOptions {
    TextureFilter filter = TextureFilter::Point;
    bool repeated = false;  // Wraps around instead of clamping to the edge.
    bool precise = false;   // Floating-point channels instead of 8 bits.
    int layers = 1;         // More than one make an array texture.
};

// A picture for shaders. What a renderer draws into it cannot be read here.
class Texture {
public:
    Texture(int width, int height, TextureOptions options = {});

    // `colors` are row by row from the lower left corner.
    Texture(int width, int height, std::span<const Color> colors, TextureOptions options = {});

    // `bytes` has four bytes for each pixel.
    static Texture FromBytes(int width, int height, std::vector<uint8_t> bytes);

    int Width() const { return _width; }
    int Height() const { return _height; }
    const TextureOptions& Options() const { return _options; }

    // A pixel outside the picture reads as transparent black, and cannot be set.
    Color Pixel(int x, int y, int layer = 0) const;
    void SetPixel(int x, int y, Color color, int layer = 0);
    void SetPixels(std::span<const Color> colors, int layer = 0);

    // Changes a rectangle of a texture with one layer and 8-bit channels.
    void SetPatch(int x, int y, int width, std::span<const Rgba> pixels);

    // Four bytes for each pixel, or four floats if precise. Empty until a pixel is set.
    std::span<const uint8_t> Bytes() const { return _bytes; }

private:
    friend class Gpu;

    bool Holds(int x, int y, int layer) const;
    size_t Place(int x, int y, int layer) const;
    void Write(size_t place, std::span<const Color> colors);

    int _width, _height;
    TextureOptions _options;
    std::vector<uint8_t> _bytes;
    mutable std::shared_ptr<GpuCopy> _onGpu;
    mutable int _patchedFrom = 0, _patchedTo = 0;  // The rows that the GPU's copy lacks.
};

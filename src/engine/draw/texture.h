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

// A picture for shaders, readable by pixel and changed in place. However often it changes, the GPU takes it
// once, when it is next drawn with. A renderer may also draw into it; what it drew is not read back.
class Texture {
public:
    Texture(int width, int height, TextureOptions options = {});

    // Row by row from the lower left corner.
    Texture(int width, int height, std::span<const Color> colors, TextureOptions options = {});

    // From bytes in the form in which Bytes gives them.
    static Texture FromBytes(int width, int height, std::vector<uint8_t> bytes);

    int Width() const { return _width; }
    int Height() const { return _height; }
    const TextureOptions& Options() const { return _options; }

    // A pixel off the picture reads as nothing and is not written.
    Color Pixel(int x, int y, int layer = 0) const;
    void SetPixel(int x, int y, Color color, int layer = 0);
    void SetPixels(std::span<const Color> colors, int layer = 0);

    // A rectangle within a plain picture of one layer. The GPU takes only the rows that have changed.
    void SetPatch(int x, int y, int width, std::span<const Rgba> pixels);

    // As the GPU takes them: four bytes a pixel, or four floats when precise. Empty before the first is set.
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

#include "engine/ui/paint/sprite.h"

#include <algorithm>
#include <cmath>

namespace {

Vector4 Premultiplied(const Vector4& pixel) { return pixel; }
Vector4 Premultiplied(const Rgba& pixel) {
    return Vector4{float(pixel[0]), float(pixel[1]), float(pixel[2]), 255} * (pixel[3] / 255.0f);
}

// Shrinks the rows of a picture to `length` pixels, each the mean of what it covers, and makes them its columns. Done
// twice, it has shrunk both ways.
template <typename Pixel>
std::vector<Vector4> ShrunkAndTransposed(std::span<const Pixel> pixels, int width, int length) {
    const int rows = int(pixels.size()) / width;
    const float step = float(width) / length;
    std::vector<Vector4> result(size_t(length) * rows);
    for (int place = 0; place < length; ++place) {
        const float from = place * step, to = from + step;
        for (int x = int(from); x < to && x < width; ++x) {
            const float weight = (std::min(to, x + 1.0f) - std::max(from, float(x))) / step;
            for (int row = 0; row < rows; ++row)
                result[place * rows + row] += Premultiplied(pixels[row * width + x]) * weight;
        }
    }
    return result;
}

std::span<const Rgba> PixelsOf(const Texture& picture) {
    return {reinterpret_cast<const Rgba*>(picture.Bytes().data()), picture.Bytes().size() / sizeof(Rgba)};
}

AtlasRegion AddShrunk(Atlas& atlas, const Texture& picture, float factor) {
    const auto shrunk = [&](int size) { return std::max(1, int(std::lround(size * factor))); };
    const int width = shrunk(picture.Width()), height = shrunk(picture.Height());
    const std::vector<Vector4> columns = ShrunkAndTransposed(PixelsOf(picture), picture.Width(), width);
    const auto byte = [](float value) { return uint8_t(std::min(value + 0.5f, 255.0f)); };
    std::vector<Rgba> pixels;
    pixels.reserve(size_t(width) * height);
    for (const Vector4& pixel : ShrunkAndTransposed(std::span(columns), picture.Height(), height))
        pixels.push_back({byte(pixel.x), byte(pixel.y), byte(pixel.z), byte(pixel.w)});
    return atlas.Add(width, height, pixels, true);
}

std::optional<Color> ColorInside(const Texture& picture, const Edges& border) {
    const auto pixels = [](float units) { return int(units * Sprite::PixelsPerUnit); };
    const int left = pixels(border.left), right = picture.Width() - pixels(border.right);
    const int bottom = pixels(border.bottom), top = picture.Height() - pixels(border.top);
    if (border == Edges{} || left >= right || bottom >= top) return {};
    const Color color = picture.Pixel(left, bottom);
    for (int y = bottom; y < top; ++y) {
        for (int x = left; x < right; ++x) {
            if (picture.Pixel(x, y) != color) return {};
        }
    }
    return color;
}

}  // namespace

Sprite::Sprite(std::string itsPath, Texture itsPicture, Edges itsBorder, Edges itsOverhang)
    : path(std::move(itsPath)),
      picture(std::move(itsPicture)),
      border(itsBorder),
      overhang(itsOverhang),
      middleColor(ColorInside(picture, border)) {}

Vector2 Sprite::Size() const {
    return Vector2{float(picture.Width()), float(picture.Height())} / PixelsPerUnit - overhang.Size();
}

const AtlasRegion& Sprite::In(Atlas& atlas, float scale) const {
    // Rather a little too large than too small. The order of the arguments sends NaN to the first step.
    const int step = int(std::min(_sizes.size() - 1.0f, std::max(0.0f, 0.2f - 4 * std::log2(scale))));
    AtlasRegion& region = _sizes[step];
    if (!atlas.Holds(region)) region = AddShrunk(atlas, picture, std::exp2(-step / 4.0f));
    return region;
}

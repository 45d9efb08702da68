#include "engine/ui/paint/sprite.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// Used to shrink a row or a column of pixels.
// Calls visit(pixel, weight) for each old pixel that the new pixel at `place` covers.
template <typename Visitor>
void ForEachCovered(int place, int length, int shrunkLength, Visitor visit) {
    const float step = float(length) / shrunkLength, from = place * step, to = from + step;
    for (int pixel = int(from); pixel < to && pixel < length; ++pixel)
        visit(pixel, (std::min(to, pixel + 1.0f) - std::max(from, float(pixel))) / step);
}

// Shrinks a picture row by row, so that its temporary data stays in the processor's cache.
class Shrinking {
public:
    Shrinking(const Texture& picture, int width, int height) : _picture(picture), _row(width), _height(height) {
        for (int place = 0; place < width; ++place) {
            ForEachCovered(place, picture.Width(), width, [&](int pixel, float weight) {
                _shares.push_back({place, pixel, weight});
            });
        }
    }

    std::vector<Rgba> Pixels() {
        const auto byte = [](float value) { return uint8_t(std::min(value + 0.5f, 255.0f)); };
        std::vector<Rgba> pixels;
        pixels.reserve(_row.size() * _height);
        std::vector<Vector4> sums(_row.size());
        for (int place = 0; place < _height; ++place) {
            std::ranges::fill(sums, Vector4{});
            ForEachCovered(place, _picture.Height(), _height, [&](int row, float weight) {
                if (std::exchange(_known, row) != row) ShrinkRow(row);
                for (size_t x = 0; x < sums.size(); ++x) sums[x] += _row[x] * weight;
            });
            for (const Vector4& sum : sums) pixels.push_back({byte(sum.x), byte(sum.y), byte(sum.z), byte(sum.w)});
        }
        return pixels;
    }

private:
    struct Share {
        int place, pixel;
        float weight;
    };

    void ShrinkRow(int row) {
        std::ranges::fill(_row, Vector4{});
        const uint8_t* bytes = &_picture.Bytes()[size_t(row) * _picture.Width() * sizeof(Rgba)];
        for (const auto& [place, pixel, weight] : _shares) {
            const uint8_t* from = bytes + pixel * sizeof(Rgba);
            const Vector4 color = {float(from[0]), float(from[1]), float(from[2]), 255};
            if (from[3] != 0) _row[place] += color * (from[3] / 255.0f) * weight;
        }
    }

    const Texture& _picture;
    std::vector<Share> _shares;  // How much each pixel of a row adds to the pixels of the shrunk row.
    std::vector<Vector4> _row;   // The row that was shrunk last, with premultiplied colours.
    const int _height;
    int _known = -1;
};

AtlasRegion AddShrunk(Atlas& atlas, const Texture& picture, float factor) {
    const auto shrunk = [&](int size) { return std::max(1, int(std::lround(size * factor))); };
    const int width = shrunk(picture.Width()), height = shrunk(picture.Height());
    return atlas.Add(width, height, Shrinking(picture, width, height).Pixels(), true);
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
    // The order of the arguments turns NaN into the first step.
    const int step = int(std::min(_sizes.size() - 1.0f, std::max(0.0f, 0.2f - 4 * std::log2(scale))));
    AtlasRegion& region = _sizes[step];
    if (!atlas.Holds(region)) region = AddShrunk(atlas, picture, std::exp2(-step / 4.0f));
    return region;
}

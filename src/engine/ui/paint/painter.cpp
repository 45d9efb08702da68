#include "engine/ui/paint/painter.h"

#include <algorithm>
#include <cmath>

namespace {

QuadVertex Between(const QuadVertex& from, const QuadVertex& to, float part) {
    QuadVertex vertex = {Lerp(from.position, to.position, part), Lerp(from.uv, to.uv, part), {}, from.gray};
    for (size_t i = 0; i < 4; ++i) vertex.color[i] = uint8_t(Lerp(from.color[i], to.color[i], part) + 0.5f);
    return vertex;
}

// A clipped quad. It can have more than four corners.
struct CutQuad {
    std::array<QuadVertex, 12> corners;
    size_t count = 0;

    // Keeps the part where Dot(position, inwards) is at least `limit`.
    CutQuad Behind(Vector2 inwards, float limit) const {
        CutQuad kept;
        for (size_t i = 0; i < count && kept.count + 2 <= corners.size(); ++i) {
            const QuadVertex &corner = corners[i], &next = corners[(i + 1) % count];
            const float depth = Dot(corner.position, inwards) - limit, nextDepth = Dot(next.position, inwards) - limit;
            if (depth >= 0) kept.corners[kept.count++] = corner;
            if (depth * nextDepth < 0) kept.corners[kept.count++] = Between(corner, next, depth / (depth - nextDepth));
        }
        return kept;
    }
};

Rect Around(const Painter::Corners& corners) {
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return Rect::Between({left, bottom}, {right, top});
}

Rect WithOverhang(const Sprite& sprite, const Rect& rect) {
    const auto [left, top, right, bottom] = sprite.overhang;
    return Edges{-left, -top, -right, -bottom}.Inside(rect);
}

// The edges of a nine-sliced sprite's slices along one axis, in the element and in the picture.
struct Slices {
    std::array<float, 4> place, inPicture;

    // `fit` shrinks borders that are larger than the element.
    Slices(float start, float length, float before, float after, float pictureLength, float fit)
        : place{start, start + before * fit, start + length - after * fit, start + length},
          inPicture{0, before / pictureLength, 1 - after / pictureLength, 1} {}

    void KeepBetween(float from, float to) {
        const Slices whole = *this;
        for (size_t i = 0; i < 4; ++i) {
            place[i] = std::min(std::max(place[i], from), to);
            if (place[i] != whole.place[i]) inPicture[i] = whole.InPictureAt(place[i]);
        }
    }

    float InPictureAt(float at) const {
        const size_t i = at < place[1] ? 0 : at < place[2] ? 1 : 2;
        return Lerp(inPicture[i], inPicture[i + 1], (at - place[i]) / std::max(place[i + 1] - place[i], 1e-6f));
    }
};

// Where the hand of a clock meets the rim of the unit square.
Vector2 OnSquareAt(float turns) {
    const Vector2 hand = {std::sin(2 * Pi * turns), std::cos(2 * Pi * turns)};
    return Vector2{0.5f, 0.5f} + hand * (0.5f / std::max(std::abs(hand.x), std::abs(hand.y)));
}

}  // namespace

void Painter::Begin(Vector2 screenSize) {
    _list.Clear();
    _atlas.ClearIfFull();
    _clips.assign(1, {Rect::Between({}, screenSize), {}});
    SetPlace({});
    opacity = 1;
    gray = additive = false;
}

void Painter::SetPlace(const Matrix4& toScreen) {
    const auto column = [&](size_t i) { return Vector2{toScreen.columns[i].x, toScreen.columns[i].y}; };
    _right = column(0);
    _up = column(1);
    _origin = column(3);
}

float Painter::Scale() const { return std::sqrt(std::max(Dot(_right, _right), Dot(_up, _up))); }

Vector2 Painter::Snapped(Vector2 point) const {
    if (_right.y != 0 || _up.x != 0 || _right.x == 0 || _up.y == 0) return point;
    const Vector2 seen = OnScreen(point);
    return point +
           Vector2{(std::floor(seen.x + 0.5f) - seen.x) / _right.x, (std::floor(seen.y + 0.5f) - seen.y) / _up.y};
}

bool Painter::Shows(const Rect& rect) const {
    return opacity > 0 && !Intersection(BoundsOf(rect), _clips.back().rect).IsEmpty();
}

Painter::Corners Painter::OnScreen(const Corners& corners) const {
    return {OnScreen(corners[0]), OnScreen(corners[1]), OnScreen(corners[2]), OnScreen(corners[3])};
}

Rect Painter::BoundsOf(const Rect& rect) const { return Around(OnScreen(CornersOf(rect))); }

bool Painter::IsWorthADraw(const Corners& corners) const {
    constexpr float ManyPixels = 200'000;
    const Rect seen = Intersection(Around(OnScreen(corners)), _clips.back().rect);
    return seen.width > 0 && seen.width * seen.height >= ManyPixels && !_clips.back().mask.texture;
}

void Painter::Fill(const Rect& rect, Color color) { Fill(CornersOf(rect), {color, color, color, color}); }

void Painter::Fill(const Corners& corners, const std::array<Color, 4>& colors) {
    const bool onAtlas = !_list.draws.empty() && _atlas.IsPage(_list.draws.back().texture);
    const AtlasRegion white = Atlas::WhiteOn(onAtlas ? *_list.draws.back().texture : _atlas.FirstPage());
    Add(IsWorthADraw(corners) ? nullptr : white.page, corners, CornersOf(white.uv),
        {Packed(colors[0]), Packed(colors[1]), Packed(colors[2]), Packed(colors[3])});
}

void Painter::Draw(const Sprite& sprite, const Rect& rect, Color color, const Rect& part) {
    Rect outer = WithOverhang(sprite, rect);
    if (rect.IsEmpty() || part.IsEmpty() || color.a <= 0 || !Shows(outer)) return;
    const Edges& border = sprite.border;
    if (border != Edges{}) outer = Rect::Between(Snapped(outer.Min()), Snapped(outer.Max()));

    const Vector2 size = sprite.Size() + sprite.overhang.Size();
    const float fit = std::min({1.0f, outer.width / border.Size().x, outer.height / border.Size().y});
    Slices across(outer.x, outer.width, border.left, border.right, size.x, fit);
    Slices up(outer.y, outer.height, border.bottom, border.top, size.y, fit);
    if (part != Rect{0, 0, 1, 1}) {
        const Vector2 from = outer.At(part.Min()), to = outer.At(part.Max());
        across.KeepBetween(from.x, to.x);
        up.KeepBetween(from.y, to.y);
    }

    const AtlasRegion& region =
        border == Edges{} ? Stretched(sprite, outer) : sprite.In(_atlas, fit * Scale() / Sprite::PixelsPerUnit);
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            const Rect slice =
                Rect::Between({across.place[column], up.place[row]}, {across.place[column + 1], up.place[row + 1]});
            if (slice.IsEmpty()) continue;
            if (const auto& middle = sprite.middleColor;
                middle && row == 1 && column == 1 && IsWorthADraw(CornersOf(slice))) {
                Fill(slice, {middle->r * color.r, middle->g * color.g, middle->b * color.b, middle->a * color.a});
                continue;
            }
            const Rect uv = Rect::Between(region.uv.At({across.inPicture[column], up.inPicture[row]}),
                                          region.uv.At({across.inPicture[column + 1], up.inPicture[row + 1]}));
            Draw(AtlasRegion{region.page, uv}, slice, color);
        }
    }
}

void Painter::DrawSector(const Sprite& sprite, const Rect& rect, Color color, float start, float sweep) {
    const Rect outer = WithOverhang(sprite, rect);
    if (color.a <= 0 || !std::isfinite(start + sweep) || !Shows(outer)) return;
    const AtlasRegion& region = Stretched(sprite, outer);
    if (!region.page) return;
    const Rgba tint = Packed(color);

    // Draws the sector as triangles around the centre, divided at the sprite's corners.
    float from = std::min(start, start + sweep);
    from -= std::floor(from);
    const float end = from + std::min(std::abs(sweep), 1.0f);
    // The sprite's corners are at 1/8, 3/8, 5/8 and 7/8 of a turn.
    for (float corner = 0.125f; from < end; corner += 0.25f) {
        if (corner <= from) continue;
        const float to = std::min(corner, end);
        const Vector2 first = OnSquareAt(from), last = OnSquareAt(to);
        const auto in = [&](const Rect& area) {
            return Corners{area.Center(), area.At(first), area.At(last), area.Center()};
        };
        Add(region.page, in(outer), in(region.uv), {tint, tint, tint, tint});
        from = to;
    }
}

void Painter::Draw(const AtlasRegion& region, const Corners& corners, Color color) {
    const Rgba tint = Packed(color);
    if (region.page) Add(region.page, corners, CornersOf(region.uv), {tint, tint, tint, tint});
}

void Painter::Draw(const Texture& texture, const Rect& rect, Color color, const Rect& uv) {
    Draw(AtlasRegion{&texture, uv}, rect, color);
}

const AtlasRegion& Painter::Stretched(const Sprite& sprite, const Rect& rect) const {
    return sprite.In(_atlas,
                     Scale() * std::max(rect.width / sprite.picture.Width(), rect.height / sprite.picture.Height()));
}

void Painter::PushClip(const Rect& rect) {
    _clips.push_back({Intersection(BoundsOf(rect), _clips.back().rect), _clips.back().mask});
}

void Painter::PushMask(const Sprite& shape, const Rect& rect) {
    PushClip(rect);
    const Vector2 right = _right * rect.width, up = _up * rect.height, corner = OnScreen(rect.Min());
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0) return;
    const AtlasRegion& region = Stretched(shape, rect);
    const auto from = [&](Vector2 slope, float start) { return Vector3{slope.x, slope.y, start - Dot(slope, corner)}; };
    _clips.back().mask = {region.page, from(Vector2{up.y, -up.x} * (region.uv.width / area), region.uv.x),
                          from(Vector2{-right.y, right.x} * (region.uv.height / area), region.uv.y)};
}

void Painter::Pop() {
    if (_clips.size() > 1) _clips.pop_back();
}

Rgba Painter::Packed(Color color) const {
    const auto part = [](float value) { return std::min(1.0f, std::max(0.0f, value)); };
    const float alpha = 255 * part(color.a * opacity);
    const auto byte = [&](float value) { return uint8_t(part(value) * alpha + 0.5f); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(additive ? 0 : 1)};
}

void Painter::Add(const Texture* texture, const Corners& corners, const Corners& uv,
                  const std::array<Rgba, 4>& colors) {
    if (colors == std::array<Rgba, 4>{}) return;
    const Corners seen = OnScreen(corners);
    const Rect bounds = Around(seen), &clip = _clips.back().rect;
    if (Intersection(bounds, clip).IsEmpty()) return;

    Quad quad;
    for (size_t i = 0; i < 4; ++i) quad[i] = {seen[i], uv[i], colors[i], float(gray)};
    const bool inside = clip.Contains(bounds.Min()) && clip.Contains(bounds.Max());
    // Without a pushed clip, a quad may reach beyond the screen.
    inside || _clips.size() == 1 ? Append(texture, quad) : AppendClipped(texture, quad);
}

// Cuts the quads themselves, so that a scroll view needs no draw call of its own.
void Painter::AppendClipped(const Texture* texture, const Quad& quad) {
    const Rect& clip = _clips.back().rect;
    const CutQuad whole = {{quad[0], quad[1], quad[2], quad[3]}, 4};
    const auto [corners, count] = whole.Behind({1, 0}, clip.x)
                                      .Behind({0, 1}, clip.y)
                                      .Behind({-1, 0}, -clip.Max().x)
                                      .Behind({0, -1}, -clip.Max().y);
    for (size_t i = 1; i + 1 < count; i += 2)
        Append(texture, {corners[0], corners[i], corners[i + 1], corners[std::min(i + 2, count - 1)]});
}

void Painter::Append(const Texture* texture, const Quad& quad) {
    const QuadList::Mask& mask = _clips.back().mask;
    if (_list.draws.empty() || _list.draws.back().texture != texture || _list.draws.back().mask != mask)
        _list.draws.push_back({texture, mask});
    ++_list.draws.back().quadCount;
    _list.quads.push_back(quad);
}

#pragma once

#include <array>
#include <vector>

#include "engine/math/matrix.h"
#include "engine/ui/paint/sprite.h"

// Turns elements into quads. Successive quads with the same texture and the same mask share a draw call.
class Painter {
public:
    using Corners = std::array<Vector2, 4>;  // Lower left, upper left, upper right, lower right.

    explicit Painter(Atlas& atlas) : _atlas(atlas) {}

    // `screenSize` is in pixels.
    void Begin(Vector2 screenSize);
    const QuadList& Quads() const { return _list; }

    // These apply to everything that is drawn later, until they are set again.
    void SetPlace(const Matrix4& toScreen);  // From an element's own units to pixels. Ignores depth.
    float opacity = 1;
    bool gray = false;      // Turns colours into warm grays.
    bool additive = false;  // Adds light instead of covering.

    // The number of pixels in a unit.
    float Scale() const;
    // Converts a point from the element's units to pixels.
    Vector2 OnScreen(Vector2 point) const { return _origin + _right * point.x + _up * point.y; }

    // Moves a point to the nearest corner of a pixel. For a rotated element, returns the point unchanged.
    Vector2 Snapped(Vector2 point) const;

    // If this is false, no part of the rectangle is visible.
    bool Shows(const Rect& rect) const;

    void Fill(const Rect& rect, Color color);
    void Fill(const Corners& corners, const std::array<Color, 4>& colors);

    // Stretches a sprite over the rectangle, nine-sliced if it has a border. Draws only `part` of the result, in
    // fractions of its size.
    void Draw(const Sprite& sprite, const Rect& rect, Color color = {}, const Rect& part = {0, 0, 1, 1});

    // Draws the sector of a sprite that a clock hand sweeps from the angle `start`.
    // Angles are in full turns, clockwise. 0 is the top.
    void DrawSector(const Sprite& sprite, const Rect& rect, Color color, float start, float sweep);

    void Draw(const AtlasRegion& region, const Corners& corners, Color color);
    void Draw(const AtlasRegion& region, const Rect& rect, Color color) { Draw(region, CornersOf(rect), color); }

    // Draws a premultiplied texture that is not in the atlas. The texture must exist until the frame is drawn.
    void Draw(const Texture& texture, const Rect& rect, Color color = {}, const Rect& uv = {0, 0, 1, 1});

    // Hides everything outside the rectangle until Pop. A rotated rectangle clips to its bounding box.
    void PushClip(const Rect& rect);
    // Hides everything outside the sprite's shape until Pop. Ignores the shape of an outer mask.
    void PushMask(const Sprite& shape, const Rect& rect);
    void Pop();

private:
    using Quad = std::array<QuadVertex, 4>;
    struct Clip {
        Rect rect;  // In pixels.
        QuadList::Mask mask;
    };

    static Corners CornersOf(const Rect& rect) { return {rect.Min(), rect.At({0, 1}), rect.Max(), rect.At({1, 0})}; }
    Corners OnScreen(const Corners& corners) const;
    Rect BoundsOf(const Rect& rect) const;
    bool IsWorthADraw(const Corners& corners) const;
    const AtlasRegion& Stretched(const Sprite& sprite, const Rect& rect) const;
    Rgba Packed(Color color) const;
    void Add(const Texture* texture, const Corners& corners, const Corners& uv, const std::array<Rgba, 4>& colors);
    void AppendClipped(const Texture* texture, const Quad& quad);
    void Append(const Texture* texture, const Quad& quad);

    Atlas& _atlas;
    QuadList _list;
    std::vector<Clip> _clips{1};  // The screen itself, then the pushed clips.
    Vector2 _origin, _right = {1, 0}, _up = {0, 1};
};

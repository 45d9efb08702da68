#pragma once

#include <array>
#include <vector>

#include "engine/math/matrix.h"
#include "engine/ui/paint/sprite.h"

// What elements draw themselves with: it turns their rectangles into the frame's quads, cut to the clip rectangle.
// All that lies in one page of the atlas becomes one draw; another texture or a mask begins the next. So does a
// large area of one colour: a software renderer fills it in less than half the time when it reads no texture.
class Painter {
public:
    using Corners = std::array<Vector2, 4>;  // Lower left, upper left, upper right, lower right.

    explicit Painter(Atlas& atlas) : _atlas(atlas) {}

    // Begins a frame with no quads, for a screen of this many pixels.
    void Begin(Vector2 screenSize);
    const QuadList& Quads() const { return _list; }

    // For all that follows, until they are set again.
    void SetPlace(const Matrix4& toScreen);  // From an element's own units to pixels. Depth plays no part.
    float opacity = 1;
    bool gray = false;      // Without colours, for what cannot be used.
    bool additive = false;  // As light, for sparks and glows.

    // How many pixels a unit is, and where a point is seen.
    float Scale() const;
    Vector2 OnScreen(Vector2 point) const { return _origin + _right * point.x + _up * point.y; }

    // The nearest point that lies on a corner of the screen's pixels: a glyph that begins there is sharp.
    Vector2 Snapped(Vector2 point) const;

    // False when nothing of the rectangle can be seen, so that a long text need not be walked.
    bool Shows(const Rect& rect) const;

    void Fill(const Rect& rect, Color color);
    void Fill(const Corners& corners, const std::array<Color, 4>& colors);

    // Stretched over the rectangle, nine-sliced if it has a border. `part` of it is shown, from (0, 0, 1, 1) for all.
    void Draw(const Sprite& sprite, const Rect& rect, Color color = {}, const Rect& part = {0, 0, 1, 1});

    // A slice of it, like the hand of a clock sweeps it: in turns from the top, clockwise when above 0.
    void DrawSector(const Sprite& sprite, const Rect& rect, Color color, float start, float sweep);

    void Draw(const AtlasRegion& region, const Corners& corners, Color color);
    void Draw(const AtlasRegion& region, const Rect& rect, Color color) { Draw(region, CornersOf(rect), color); }

    // A premultiplied picture outside the atlas, which must live until the frame is drawn: a map, a model.
    void Draw(const Texture& texture, const Rect& rect, Color color = {}, const Rect& uv = {0, 0, 1, 1});

    // Until the matching Pop, nothing is drawn outside the rectangle (of a turned element: outside the upright one
    // around it), or outside the shape of a sprite that is stretched over it. Of nested shapes the innermost counts.
    void PushClip(const Rect& rect);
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
    std::vector<Clip> _clips{1};  // The screen itself, then what was pushed.
    Vector2 _origin, _right = {1, 0}, _up = {0, 1};
};

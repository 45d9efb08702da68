#pragma once

#include <algorithm>

#include "engine/math/vector.h"

// An axis-aligned rectangle; (x, y) is its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr bool operator==(const Rect&) const = default;

    static constexpr Rect Between(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

    constexpr Vector2 Min() const { return {x, y}; }
    constexpr Vector2 Max() const { return {x + width, y + height}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return At({0.5f, 0.5f}); }

    // (0, 0) is the lower left corner, (1, 1) the upper right one.
    constexpr Vector2 At(Vector2 part) const { return {x + width * part.x, y + height * part.y}; }

    constexpr bool IsEmpty() const { return !(width > 0 && height > 0); }
    constexpr bool Contains(Vector2 point) const {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
};

constexpr Rect Moved(const Rect& rect, Vector2 way) {
    return {rect.x + way.x, rect.y + way.y, rect.width, rect.height};
}

// Empty if the two do not overlap.
constexpr Rect Intersection(const Rect& a, const Rect& b) {
    return Rect::Between({std::max(a.x, b.x), std::max(a.y, b.y)},
                         {std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)});
}

constexpr Rect Enclosing(const Rect& a, const Rect& b) {
    return Rect::Between({std::min(a.x, b.x), std::min(a.y, b.y)},
                         {std::max(a.Max().x, b.Max().x), std::max(a.Max().y, b.Max().y)});
}

// Margins at the four sides of a rectangle.
struct Edges {
    float left = 0, top = 0, right = 0, bottom = 0;

    constexpr bool operator==(const Edges&) const = default;

    constexpr Vector2 Size() const { return {left + right, top + bottom}; }
    constexpr Rect Inside(const Rect& rect) const {
        return {rect.x + left, rect.y + bottom, rect.width - left - right, rect.height - top - bottom};
    }
};

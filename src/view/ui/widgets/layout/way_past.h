#pragma once

#include <vector>

#include "engine/math/rect.h"

constexpr Rect Moved(const Rect& rect, Vector2 way) {
    return {rect.x + way.x, rect.y + way.y, rect.width, rect.height};
}

// How far a rectangle goes in a direction, left, right, up or down, until it is clear of all that is taken.
Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction);

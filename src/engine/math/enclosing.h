#pragma once

#include <algorithm>

#include "engine/math/rect.h"

// The smallest one that holds both.
constexpr Rect Enclosing(const Rect& a, const Rect& b) {
    return Rect::Between({std::min(a.x, b.x), std::min(a.y, b.y)},
                         {std::max(a.Max().x, b.Max().x), std::max(a.Max().y, b.Max().y)});
}

/*
 * Pushes a rectangle along one direction, from one taken area to the next, until it overlaps none.
 */
#include "view/ui/widgets/layout/way_past.h"

#include <algorithm>

Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction) {
    constexpr float Gap = 3;
    Vector2 way;
    const auto isCovered = [&](const Rect& rect) { return !Intersection(Moved(own, way), rect).IsEmpty(); };
    // Starts over after each move, because the areas are in no particular order and the new
    // position may meet one that was clear before.
    for (auto next = taken.begin(); (next = std::ranges::find_if(taken, isCovered)) != taken.end();) {
        if (direction.x > 0) way.x = next->Max().x - own.x + Gap;
        if (direction.x < 0) way.x = next->x - own.Max().x - Gap;
        if (direction.y > 0) way.y = next->Max().y - own.y + Gap;
        if (direction.y < 0) way.y = next->y - own.Max().y - Gap;
    }
    return way;
}

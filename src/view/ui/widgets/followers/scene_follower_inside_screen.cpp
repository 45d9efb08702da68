/*
 * Keeps a sign for a point of the scene on the screen and clear of the HUD. OnUpdate draws a line
 * from the screen's middle to the point and cuts it at the rim. If the HUD covers that spot, it
 * looks for a free one along the rim, and failing that, shortens the line until it ends before the
 * HUD. ScreenObstacles supplies the HUD's rectangles, gathered once a frame and shared by the
 * signs under the same parent.
 */
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/canvas.h"
#include "view/ui/widgets/layout/free_place.h"

namespace {

// How far the sign's middle stays from the HUD, as a multiple of half the sign's size. Leaves room for its arrow.
constexpr float Spacing = 2;

// The fraction of `way` that is free, from `middle` up to the obstacle. 1 if `way` misses the obstacle or begins inside
// it.
float FreePartOf(Vector2 middle, Vector2 way, const Rect& obstacle) {
    // Intersects the spans in which `way` is within the obstacle on each axis. From (0, 0) along
    // (10, 0), an obstacle with x from 4 to 6 and y from -1 to 1 is entered at 0.4 and left at
    // 0.6, so 0.4 is free.
    float enters = 0, leaves = 1;
    for (const Axis axis : BothAxes) {
        const float from = Along(axis, obstacle.Min()) - Along(axis, middle),
                    to = Along(axis, obstacle.Max()) - Along(axis, middle), length = Along(axis, way);
        if (length == 0) {
            // Without movement on this axis, `way` can only hit if the middle already lies between
            // the two edges.
            if (from >= 0 || to <= 0) return 1;
            continue;
        }
        enters = std::max(enters, std::min(from / length, to / length));
        leaves = std::min(leaves, std::max(from / length, to / length));
    }
    return enters > 0 && enters < leaves ? enters : 1;
}

// `way` runs along the outline, counterclockwise from the lower left corner.
Vector2 PointOnOutline(const Rect& rect, float way) {
    const float length = 2 * (rect.width + rect.height);
    // Wraps around the outline, also for a negative way down to -length. On a 10 x 5 rectangle, -4
    // becomes 26, which is on the left side, 1 below the top.
    way = std::fmod(way + length, length);
    if (way < rect.width) return {rect.x + way, rect.y};
    if ((way -= rect.width) < rect.height) return {rect.Max().x, rect.y + way};
    if ((way -= rect.height) < rect.width) return {rect.Max().x - way, rect.Max().y};
    return {rect.x, rect.Max().y - (way - rect.width)};
}
// The reverse of PointOnOutline for a point on the outline; another point is assigned to its
// nearest side. On a 10 x 5 rectangle at the origin, (10, 2) gives 12.
float WayToPoint(const Rect& rect, Vector2 point) {
    const float below = point.y - rect.y, right = rect.Max().x - point.x, above = rect.Max().y - point.y,
                left = point.x - rect.x, nearest = std::min({below, right, above, left});
    if (nearest == below) return left;
    if (nearest == right) return rect.width + below;
    return nearest == above ? rect.width + rect.height + right : 2 * rect.width + rect.height + above;
}

}  // namespace

Ref<ScreenObstacles> ScreenObstacles::Of(const Object& sign) {
    const Ref<Object> parent = sign.Parent();
    return parent ? parent->Get<ScreenObstacles>() : Ref<ScreenObstacles>();
}

bool ScreenObstacles::Cover(const Rect& rect) const {
    return std::ranges::any_of(Places(), [&](const Rect& place) { return !Intersection(place, rect).IsEmpty(); });
}

const std::vector<Rect>& ScreenObstacles::Places() const {
    const int64_t frame = GetScope().Need<FrameClock>().FrameCount();
    // Stores the current frame and compares the previous one, so the search below runs once a
    // frame at most.
    if (std::exchange(_frame, frame) == frame) return _places;
    _places.clear();
    const auto groups = first->Parent()->Children();
    const auto last = std::ranges::find(groups, end);
    // Searches the siblings from `first` up to, but not including, `end`. If `end` is not among
    // them, the search runs to the last sibling.
    for (auto group = std::ranges::find(groups, first); group != last; ++group) FindTaken(**group, _places);
    return _places;
}

void SceneFollowerInsideScreen::OnUpdate() {
    _isAtRim = false;
    if (!insideScreen) return;
    const Screen& screen = GetScope().Need<Screen>();
    const Vector2 size = {float(screen.Width()), float(screen.Height())};
    const Vector2 middle = {float(screen.Width() / 2), float(screen.Height() / 2)};
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    // The size is in canvas units, and the scale factor turns it into pixels like the screen's
    // size.
    const Vector2 halfSize = RectTransform::Of(GetObject()).Size() * ((canvas ? canvas->ScaleFactor() : 1) / 2);
    const Vector2 margin = safeArea + halfSize;

    const Vector3 seen = ScreenPoint();
    const Vector2 way = Vector2{seen.x, seen.y} * (seen.z < 0 ? -1.0f : 1.0f) - middle;
    float allowed = 1;  // How far the sign may go from the middle, as a part of `way`.
    for (const Axis axis : BothAxes) {
        const float length = Along(axis, way);
        const float rim = Along(axis, length < 0 ? margin : size - margin) - Along(axis, middle);
        // The tighter axis wins, because the result cannot exceed the earlier one. With a width of
        // 1000, a margin of 50 and a way of 900 to the right, the rim is 450 from the middle,
        // which allows 0.5.
        if (length != 0) allowed = std::clamp(rim / length, 0.0f, allowed);
    }
    FindCovered(halfSize * Spacing);
    std::optional<Vector2> pinned;
    if (allowed < 1) pinned = FindFreeRim(Rect::Between(margin, size - margin), middle + way * allowed);
    if (!pinned) {
        // Each part applies to the line as already shortened: if 0.8 is allowed and an obstacle
        // begins halfway along that, 0.4 remains.
        for (const Rect& rect : _covered) allowed *= FreePartOf(middle, way * allowed, rect);
        if (allowed < 1) pinned = middle + way * allowed;
    }
    _isAtRim = pinned.has_value();
    // If nothing cut the line, the position is left as it is.
    if (_isAtRim) GetObject().SetPosition({pinned->x, pinned->y, 0});
}

void SceneFollowerInsideScreen::FindCovered(Vector2 spacing) {
    _covered.clear();
    const Ref<ScreenObstacles> obstacles = ScreenObstacles::Of(GetObject());
    if (!obstacles) return;
    for (const Rect& place : obstacles->Places()) {
        // Empty places are skipped first, since the spacing would turn them into real obstacles.
        // Growing the others lets the sign be tested as a single point.
        if (!place.IsEmpty()) _covered.push_back(Rect::Between(place.Min() - spacing, place.Max() + spacing));
    }
}

// Returns a place for the sign that is not in front of the HUD, or null.
std::optional<Vector2> SceneFollowerInsideScreen::FindFreeRim(const Rect& rim, Vector2 place) const {
    constexpr float Step = 2;
    const auto isFree = [this](Vector2 point) {
        return std::ranges::none_of(_covered, [point](const Rect& rect) { return rect.Contains(point); });
    };
    if (isFree(place)) return place;
    const float start = WayToPoint(rim, place);
    // Tries both directions at each distance, so the spot found is the nearest along the rim, to
    // within a step. Half the outline on each side covers the whole of it.
    for (float way = Step; way < rim.width + rim.height; way += Step) {
        for (const float side : {way, -way}) {
            const Vector2 beside = PointOnOutline(rim, start + side);
            if (isFree(beside)) return beside;
        }
    }
    return {};
}

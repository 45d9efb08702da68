#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/canvas.h"

namespace {

constexpr float Spacing = 1.5f;  // From the HUD, in widths of a sign: its arrow sticks out.

// Up to which part of the way from the middle nothing lies in it: 1 if that holds for all of it, or if even the middle
// is covered.
float FreePartOf(Vector2 middle, Vector2 way, const Rect& obstacle) {
    float enters = 0, leaves = 1;
    for (const Axis axis : BothAxes) {
        const float from = Along(axis, obstacle.Min()) - Along(axis, middle),
                    to = Along(axis, obstacle.Max()) - Along(axis, middle), length = Along(axis, way);
        if (length == 0) {
            if (from >= 0 || to <= 0) return 1;
            continue;
        }
        enters = std::max(enters, std::min(from / length, to / length));
        leaves = std::min(leaves, std::max(from / length, to / length));
    }
    return enters > 0 && enters < leaves ? enters : 1;
}

}  // namespace

bool ScreenObstacles::Cover(const Rect& rect) const {
    return std::ranges::any_of(areas, [&](const Ref<RectTransform>& area) {
        return area && area->GetObject().IsActive() && !Intersection(area->WorldRect(), rect).IsEmpty();
    });
}

void SceneFollowerInsideScreen::OnUpdate() {
    _isAtRim = false;
    if (!insideScreen) return;
    const Screen& screen = GetScope().Need<Screen>();
    const Vector2 size = {float(screen.Width()), float(screen.Height())};
    const Vector2 middle = {float(screen.Width() / 2), float(screen.Height() / 2)};
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    const Vector2 halfSize = RectTransform::Of(GetObject()).Size() * ((canvas ? canvas->ScaleFactor() : 1) / 2);
    const Vector2 margin = safeArea + halfSize;

    const Vector3 seen = ScreenPoint();
    const Vector2 way = Vector2{seen.x, seen.y} * (seen.z < 0 ? -1.0f : 1.0f) - middle;
    float allowed = 1;  // Of the way. Without any room it stays in the middle.
    for (const Axis axis : BothAxes) {
        const float length = Along(axis, way);
        const float rim = Along(axis, length < 0 ? margin : size - margin) - Along(axis, middle);
        if (length != 0) allowed = std::clamp(rim / length, 0.0f, allowed);
    }
    allowed = AvoidObstacles(middle, way, allowed, halfSize * Spacing);
    _isAtRim = allowed < 1;
    if (!_isAtRim) return;
    const Vector2 pinned = middle + way * allowed;
    GetObject().SetPosition({pinned.x, pinned.y, 0});
}

float SceneFollowerInsideScreen::AvoidObstacles(Vector2 middle, Vector2 way, float allowed, Vector2 halfSize) const {
    const Ref<Object> parent = GetObject().Parent();
    const Ref<ScreenObstacles> obstacles = parent ? parent->Get<ScreenObstacles>() : Ref<ScreenObstacles>();
    if (!obstacles) return allowed;
    for (const Ref<RectTransform>& area : obstacles->areas) {
        if (!area || !area->GetObject().IsActive()) continue;
        const Rect rect = area->WorldRect();
        if (!rect.IsEmpty())
            allowed *= FreePartOf(middle, way * allowed, Rect::Between(rect.Min() - halfSize, rect.Max() + halfSize));
    }
    return allowed;
}

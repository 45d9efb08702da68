#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/canvas.h"

void SceneFollowerInsideScreen::OnUpdate() {
    if (!insideScreen) return;
    const Screen& screen = GetScope().Need<Screen>();
    const Vector2 size = {float(screen.Width()), float(screen.Height())};
    const Vector2 middle = {float(screen.Width() / 2), float(screen.Height() / 2)};
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    const Vector2 margin =
        safeArea + RectTransform::Of(GetObject()).Size() * ((canvas ? canvas->ScaleFactor() : 1) / 2);

    const Vector3 seen = ScreenPoint();
    const Vector2 way = Vector2{seen.x, seen.y} * (seen.z < 0 ? -1.0f : 1.0f) - middle;
    float allowed = 1;  // Of the way. Without any room it stays in the middle.
    for (const Axis axis : BothAxes) {
        const float length = Along(axis, way);
        const float rim = Along(axis, length < 0 ? margin : size - margin) - Along(axis, middle);
        if (length != 0) allowed = std::clamp(rim / length, 0.0f, allowed);
    }
    if (allowed == 1) return;
    const Vector2 pinned = middle + way * allowed;
    GetObject().SetPosition({pinned.x, pinned.y, 0});
}

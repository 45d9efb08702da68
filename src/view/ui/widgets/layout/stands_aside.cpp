/*
 * Shifts an element away from the areas that other elements take on the screen. Each late update
 * collects these areas from the canvas's groups and works out where the body would be without the
 * shift. Only if either has changed is the shift reconsidered: the element returns home when home
 * is free, otherwise stays while its place is free, and else searches for a new one. The search
 * works in pixels, while the stored shift is in canvas units.
 */
#include "view/ui/widgets/layout/stands_aside.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/canvas.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/layout/free_place.h"

void StandsAside::Created() {
    const Object& seen = body->GetObject();
    // The child's position at creation is taken as the start of its slide, so Place gives the
    // destination even during the movement.
    if (&seen != &GetObject()) _rest = Vector2{seen.LocalPosition().x, seen.LocalPosition().y} + way;
}

void StandsAside::LateUpdated() {
    const auto* panels = GetScope().Find<PanelSystem>();
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    if (!panels || !canvas) return;
    canvas->GetRectTransform().RebuildLayoutNow();  // Gives new elements their size.
    RectTransform& element = RectTransform::Of(GetObject());

    // The last frame's areas become `_known`, and the older list is refilled.
    std::swap(_taken, _known);
    _taken.clear();
    const auto groups = canvas->GetRectTransform().Children();
    // This element may cover the groups at the back, so they are skipped.
    auto group = std::ranges::find(groups, panels->seriousPromoptionPanelHolder);
    for (; group != groups.end(); ++group) {
        const Object& object = (*group)->GetObject();
        // This element may cover older elements of the same name, and flying icons.
        const bool isOlderNews = object.name == GetObject().name && &object != &GetObject();
        if (isOlderNews || object.Get<FlyingIconHolder>()) continue;
        // False means that this element was reached, so whatever follows it is ignored.
        if (!FindTaken(**group, _taken, &GetObject())) break;
    }
    const float scale = canvas->ScaleFactor();
    // Place includes the current shift, which is taken out here: 10 units at a scale of 2 are 20
    // pixels.
    const Rect home = Moved(Place(), _shift * -scale);
    // The exchange comes first, so that `_home` is stored even if the lists differ.
    if (std::exchange(_home, home) == home && _taken == _known) return;

    // If home is free, FindShift finds zero at its first try, which brings the element back.
    const Vector2 shift = IsFree({}) || !IsFree(_shift * scale) ? FindShift() / scale : _shift;
    // Adds only the difference, so a position set by other code is kept as the base.
    if (shift != _shift) element.SetAnchoredPosition(element.AnchoredPosition() + shift - _shift);
    _shift = shift;
}

Rect StandsAside::Place() const {
    const RectTransform& element = RectTransform::Of(GetObject());
    return Rect::Between(element.ToScreen(_rest + body->GetRect().Min()),
                         element.ToScreen(_rest + body->GetRect().Max()));
}

// Returns how far the body must move to a free place. Zero if no place is free.
Vector2 StandsAside::FindShift() const {
    constexpr float Column = 32;
    const float width = float(GetScope().Need<Screen>().Width());
    // Tries home's own column, then 32 pixels to both sides, then 64 and so on. The first column
    // with a free place wins, even if a farther one needs a smaller vertical move.
    for (float x = 0; x < width; x += Column) {
        std::optional<Vector2> nearest;
        for (const Vector2 side : {Vector2{x, 0}, {-x, 0}}) {
            for (const Vector2 direction : {Vector2{0, 1}, {0, -1}}) {
                const Vector2 shift = side + WayPast(_taken, Moved(_home, side), direction);
                // WayPast ignores the screen's edges, so IsFree must check its result. Of 40 up
                // and 25 down, 25 down wins; on a tie the earlier candidate stays.
                if (IsFree(shift) && (!nearest || std::abs(shift.y) < std::abs(nearest->y))) nearest = shift;
            }
        }
        if (nearest) return *nearest;
    }
    return {};
}

bool StandsAside::IsFree(Vector2 shift) const {
    const Screen& screen = GetScope().Need<Screen>();
    const Rect place = Moved(_home, shift);
    const bool isOnScreen = place.x >= 0 && place.y >= 0 && place.Max().x <= float(screen.Width()) &&
                            place.Max().y <= float(screen.Height());
    return isOnScreen &&
           std::ranges::none_of(_taken, [&](const Rect& taken) { return !Intersection(taken, place).IsEmpty(); });
}

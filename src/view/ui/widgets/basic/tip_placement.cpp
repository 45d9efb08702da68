#include "view/ui/widgets/basic/tip_placement.h"

#include "engine/ui/core/rect_transform.h"

namespace {

struct TipSide {
    Vector2 away;  // The direction from the target to the tip.
    float arrowDegrees;
};

// In the order of TipDirection.
constexpr TipSide TipSides[] = {{{1, -1}, 135}, {{-1, -1}, 45}, {{1, 1}, -135}, {{-1, 1}, -45},
                                {{0, -1}, 90},  {{0, 1}, -90},  {{-1, 0}, 0}};

// Returns the way from the element's middle to its side or corner, in pixels.
Vector2 ToRimOf(const RectTransform& element, Vector2 side) {
    const Vector3 scale = element.GetObject().Scale();
    return Vector2{side.x * element.Size().x * scale.x, side.y * element.Size().y * scale.y} / 2;
}

}  // namespace

TipDirection ChooseTipDirection(Vector2 target, float tipWidth, Vector2 screenSize) {
    const float middle = screenSize.y / 2;
    if (target.x <= tipWidth) return target.y <= middle ? TipDirection::UpperRight : TipDirection::BottomRight;
    if (screenSize.x - target.x <= tipWidth)
        return target.y <= middle ? TipDirection::UpperLeft : TipDirection::BottomLeft;
    return target.y < middle ? TipDirection::Upper : TipDirection::Bottom;
}

void PlaceTip(RectTransform& body, RectTransform& arrow, const RectTransform& target, TipDirection direction) {
    if (direction == TipDirection::Null) return;
    const auto [away, arrowDegrees] = TipSides[int(direction)];
    const Vector2 arrowAt = target.WorldRect().Center() + ToRimOf(target, away) + ToRimOf(arrow, away);
    arrow.GetObject().SetPosition({arrowAt.x, arrowAt.y, 0});
    arrow.GetObject().SetLocalRotation(Quaternion::FromEuler({0, 0, arrowDegrees}));

    // If the tip is straight above or below the target, its body begins where the arrow ends.
    const Vector2 bodyAt = arrowAt + ToRimOf(body, away) + (away.x == 0 ? ToRimOf(arrow, away) : Vector2{});
    body.GetObject().SetPosition({bodyAt.x, bodyAt.y, 0});
}

/*
 * Keeps a pointing finger on its target. An element of the interface is followed here each frame,
 * while an object in the world or a fixed position is left to a follower component that Started
 * adds. For an element, the hand is also placed at its edge, on a side where the screen has room.
 */
#include "view/guide/guide_finger.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "view/guide/guide_mark.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

void GuideFinger::Started() {
    if (const auto animator = GetObject().Get<UIAnimator>()) animator->Play("tap");
    // Places the finger at once, so that it isn't seen elsewhere first.
    if (followTarget && followTarget->Get<RectTransform>()) return LateUpdated();
    auto& follower = *GetObject().Add<SceneFollowerInsideScreen>();
    follower.safeArea = {10, 100};
    if (followTarget)
        follower.HangOver(*followTarget, {});
    else
        follower.HangOver(constantPosition, {});
}

void GuideFinger::LateUpdated() {
    const Ref<RectTransform> element = followTarget ? followTarget->Get<RectTransform>() : Ref<RectTransform>();
    if (!element) return;
    const Vector2 middle = element->WorldRect().Center();
    const bool isOnScreen = GuideMarkUtil::IsOnScreen(*element);
    GetObject().SetPosition({middle.x, middle.y, 0});
    // A scale of 0 hides the finger while its target is off the screen, and this method can still
    // bring it back. ReachFor reads the scale, so it runs after this line and only when the finger
    // is shown.
    GetObject().SetLocalScale(Vector3{1, 1, 1} * isOnScreen);
    if (hand && isOnScreen) ReachFor(element->WorldRect());
}

// Points the hand at the element from below, or from above if there is no room below.
void GuideFinger::ReachFor(const Rect& element) {
    constexpr float Touch = 5, Breadth = 48, Length = 40;  // The overlap with the element, and the room for the hand.
    constexpr float End = 8;
    const float unit = GetObject().Scale().y;
    // At a scale of 2 the hand needs 80 pixels below the element. With only 60 it comes from
    // above.
    const bool isBelow = element.y >= Length * unit;
    // Both ends stay 8 units inside the element, but never pass its middle. For an element from x
    // = 100 to 110 at scale 1, both become 105.
    const float start = std::min(element.Center().x, element.x + End * unit);
    const float end = std::max(element.Center().x, element.Max().x - End * unit);
    const bool isRight = (isBelow ? end : start) + Breadth * unit <= float(GetScope().Need<Screen>().Width());
    const float across = isBelow && isRight ? end : start;
    const float tip = isBelow ? element.y + Touch * unit : element.Max().y - Touch * unit;
    // The hand is mirrored by a negative scale when it has no room to the right or comes from
    // above.
    hand->SetPosition({across, tip, 0});
    hand->SetLocalScale({isRight ? 1.0f : -1.0f, isBelow ? 1.0f : -1.0f, 1});
}

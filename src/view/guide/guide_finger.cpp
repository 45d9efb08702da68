#include "view/guide/guide_finger.h"

#include "engine/ui/core/rect_transform.h"
#include "view/guide/guide_mark.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

void GuideFinger::Started() {
    if (const auto animator = GetObject().Get<UIAnimator>()) animator->Play("tap");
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
    GetObject().SetPosition({middle.x, middle.y, 0});
    GetObject().SetLocalScale(Vector3{1, 1, 1} * GuideMarkUtil::IsOnScreen(*element));
}

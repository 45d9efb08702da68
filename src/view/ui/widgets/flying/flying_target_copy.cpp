/*
 * Stands in for an element that another screen covers: ShowSelf brings the copy to the front,
 * HideSelf fades it out, and Updated drops it at once when the original can be touched again.
 */
#include "view/ui/widgets/flying/flying_target_copy.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/object/is_part_of.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/ui_tweens.h"

bool FlyingTargetCopy::IsUIElementCovered(const RectTransform& element) {
    return !IsPartOf(element.GetScope().Need<Canvases>().Raycast(element.WorldRect().Center()), element.GetObject());
}

void FlyingTargetCopy::ShowSelf() {
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    // A fade left from HideSelf would otherwise pull the alpha back to 0.
    GetScope().Need<Tweens>().Kill(group);
    group.alpha = 1;
    group.interactable = true;
    GetObject().SetSiblingIndex(GetObject().Parent()->ChildCount());  // In front of newer screens.
}

void FlyingTargetCopy::HideSelf() {
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    // Input ends at once, before the fade.
    group.interactable = false;
    UiTweens::Fade(group, 0, 0.15f);
}

void FlyingTargetCopy::Updated() {
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.blocksRaycasts = false;  // The copy must not count as covering the original.
    if (group.alpha > 0 && original && !IsUIElementCovered(*original)) group.alpha = 0;
}

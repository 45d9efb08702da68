/*
 * Combines a group's settings with the state from above, so nested groups multiply their opacity.
 */
#include "engine/ui/core/canvas_group.h"

#include <algorithm>

#include "engine/object/object.h"

CanvasGroup& CanvasGroup::Of(Object& object) {
    const Ref<CanvasGroup> known = object.Get<CanvasGroup>();
    return known ? *known : *object.Add<CanvasGroup>();
}

void CanvasGroup::Amend(ElementState& state) const {
    // Drops what came from above, but keeps the element's own swell.
    if (ignoreParentGroups) state = {.swell = state.swell};
    state.opacity *= std::clamp(alpha, 0.0f, 1.0f);
    state.gray |= gray;
    state.interactable &= interactable;
    state.blocksRaycasts &= blocksRaycasts;
}

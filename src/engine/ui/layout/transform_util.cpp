/*
 * Small helpers for comparing scales, showing or removing children and forcing a layout.
 */
#include "engine/ui/layout/transform_util.h"

#include <climits>

#include "engine/ui/layout/layout_group.h"

namespace TransformUtil {

Vector2 GetUIScaleCompareTo(const Object& object, const Object& other) {
    const Vector3 own = object.Scale(), others = other.Scale();
    // A zero scale in `other` gives 0 instead of a division by zero.
    return {others.x == 0 ? 0 : own.x / others.x, others.y == 0 ? 0 : own.y / others.y};
}

void ShowAsLast(Object& child) {
    // Must run before SetActive, which would hide that the child was inactive.
    if (!child.IsActiveItself()) child.SetSiblingIndex(INT_MAX);
    child.SetActive(true);
}

void CleanChildren(Object& parent) { parent.DestroyChildren(); }

void RefreshLayoutGroupsImmediateAndRecursive(Object& root) {
    for (const Ref<LayoutGroup>& group : root.GetAllWithin<LayoutGroup>()) {
        // Marking comes first, so that the rebuild below includes these groups.
        if (group->GetObject().IsActive()) group->GetRectTransform().MarkLayoutDirty();
    }
    if (const Ref<RectTransform> element = root.GetWithin<RectTransform>()) element->RebuildLayoutNow();
}

}  // namespace TransformUtil

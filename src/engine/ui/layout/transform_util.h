#pragma once

#include "engine/math/vector.h"

class Object;

namespace TransformUtil {

// How much larger `object` is shown than `other`.
Vector2 GetUIScaleCompareTo(const Object& object, const Object& other);

// Shows a child. One that was hidden becomes the last among its siblings.
void ShowAsLast(Object& child);

// Destroys the children. They end with the frame, and are no longer counted at once.
void CleanChildren(Object& parent);

// Every active layout group, the root's own too, arranges its children now.
void RefreshLayoutGroupsImmediateAndRecursive(Object& root);

}  // namespace TransformUtil

#pragma once

#include "engine/math/vector.h"

class Object;

namespace TransformUtil {

// The scale of `object` divided by the scale of `other`. Both include the scales of their parents.
Vector2 GetUIScaleCompareTo(const Object& object, const Object& other);

// Shows a child. If it was hidden, it becomes the last of its siblings.
void ShowAsLast(Object& child);

// Calls Object::DestroyChildren.
void CleanChildren(Object& parent);

// Makes all active layout groups of the root and of the objects below it arrange their children now.
void RefreshLayoutGroupsImmediateAndRecursive(Object& root);

}  // namespace TransformUtil

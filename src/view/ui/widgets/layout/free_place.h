#pragma once

#include <vector>

#include "engine/math/rect.h"

class Object;
class RectTransform;

// Adds the areas of a tree's texts, icons and buttons, in pixels. If it reaches `end`, it stops there and returns
// false.
bool FindTaken(const RectTransform& tree, std::vector<Rect>& places, const Object* end = nullptr);

// How far `own` must move in `direction`, which is left, right, up or down, to cover none of the `taken` areas.
Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction);

// Returns how far a rectangle must move to be inside `view`. A larger rectangle is aligned at the lower left.
Vector2 WayInto(const Rect& view, const Rect& own);

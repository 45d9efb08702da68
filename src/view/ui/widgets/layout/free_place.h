#pragma once

#include <vector>

#include "engine/math/rect.h"

class Object;
class RectTransform;

// Adds the places of a tree's texts, icons and buttons, in pixels. Stops at `end` and returns false.
bool FindTaken(const RectTransform& tree, std::vector<Rect>& places, const Object* end = nullptr);

// How far a rectangle must move left, right, up or down, until it covers nothing that is taken.
Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction);

// Returns how far a rectangle must move to be inside `view`. A larger rectangle is aligned at the lower left.
Vector2 WayInto(const Rect& view, const Rect& own);

#pragma once

#include <vector>

#include "engine/math/rect.h"

// How far a rectangle goes in a direction, left, right, up or down, until it is clear of all that is taken.
Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction);

#pragma once

#include <vector>

#include "engine/math/rect.h"

class Object;
class RectTransform;

// Adds the places of a tree's words, pictures and buttons, in pixels and in the order of drawing. Stops before `end`,
// and is then false.
bool FindTaken(const RectTransform& tree, std::vector<Rect>& places, const Object* end = nullptr);

// How far a rectangle goes in a direction, left, right, up or down, until it is clear of all that is taken.
Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction);

// How far it goes to lie within another one. If it is larger, its lower left corner does.
Vector2 WayInto(const Rect& view, const Rect& own);

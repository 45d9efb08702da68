#pragma once

#include "engine/math/vector.h"

class RectTransform;

// Where a tip lies, seen from what it points at.
enum class TipDirection { BottomRight, BottomLeft, UpperRight, UpperLeft, Bottom, Upper, Left, Null };

// Above or below the target, towards the middle of the screen; near its left or right side also away from that.
// All in pixels.
TipDirection ChooseTipDirection(Vector2 target, float tipWidth, Vector2 screenSize);

// Puts the arrow, which points to the right when it is not turned, beside the target, and the body behind the arrow.
// Both have their pivots in the middle.
void PlaceTip(RectTransform& body, RectTransform& arrow, const RectTransform& target, TipDirection direction);

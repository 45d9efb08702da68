#pragma once

#include "engine/math/vector.h"

class RectTransform;

// Where a tip is, relative to its target.
enum class TipDirection { BottomRight, BottomLeft, UpperRight, UpperLeft, Bottom, Upper, Left, Null };

// Chooses the tip's direction from the target's position on the screen. The arguments are in pixels.
TipDirection ChooseTipDirection(Vector2 target, float tipWidth, Vector2 screenSize);

// Places the `body` and the `arrow` of a tip beside the target. Both need their pivot in the middle. The arrow's image
// must point to the right.
void PlaceTip(RectTransform& body, RectTransform& arrow, const RectTransform& target, TipDirection direction);

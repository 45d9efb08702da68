#pragma once

#include "engine/math/vector.h"

class RectTransform;

// Where a tip is, relative to its target.
enum class TipDirection { BottomRight, BottomLeft, UpperRight, UpperLeft, Bottom, Upper, Left, Null };

// Chooses a side for a tip: above or below the target, towards the middle of the screen. Near the screen's left or
// right edge, the tip also moves away from that edge. In pixels.
TipDirection ChooseTipDirection(Vector2 target, float tipWidth, Vector2 screenSize);

// Puts the arrow beside the target, and the body at the other end of the arrow. The arrow's image must point to the
// right, and both must have their pivots in the middle.
void PlaceTip(RectTransform& body, RectTransform& arrow, const RectTransform& target, TipDirection direction);

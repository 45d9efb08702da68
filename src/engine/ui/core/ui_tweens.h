/*
 * Declares the calls that animate an element's opacity, colour, fill, place, size, scale or
 * rotation over some seconds. The caller gives only the end value and gets the tween back.
 */
#pragma once

#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/motion/tween.h"

class CanvasGroup;
class Graphic;
class Image;
class RectTransform;

// Common tweens for elements, in unscaled time. Tweens::Kill(image) stops a fade.
namespace UiTweens {

Tween Fade(CanvasGroup& group, float alpha, float seconds);
Tween Fade(Graphic& graphic, float alpha, float seconds);
Tween Tint(Graphic& graphic, Color color, float seconds);
Tween Fill(Image& image, float amount, float seconds);

// The three moves differ in their origin: the anchors, the parent object, or the screen.
Tween MoveAnchored(RectTransform& element, Vector2 anchoredPosition, float seconds);
Tween MoveLocal(RectTransform& element, Vector3 localPosition, float seconds);
Tween Move(RectTransform& element, Vector3 pixel, float seconds);
Tween Resize(RectTransform& element, Vector2 sizeDelta, float seconds);
Tween Scale(RectTransform& element, Vector3 scale, float seconds);
Tween Scale(RectTransform& element, float scale, float seconds);
Tween Turn(RectTransform& element, Vector3 degrees, float seconds);  // Turns the shorter way.

}  // namespace UiTweens

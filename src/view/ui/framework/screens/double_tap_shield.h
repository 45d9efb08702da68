#pragma once

#include "engine/math/rect.h"
#include "engine/ui/core/element_part.h"

class RectTransform;
class Scope;

// Blocks taps on a part of the screen for a moment.
class DoubleTapShield : public ElementPart {
public:
    static constexpr float DoubleTap = 0.4f, Reading = 1;  // In seconds.

    // Covers the place of the last press, against the second half of a double tap. Raise it for `Reading` if something
    // opens that costs the player: its button may be at this place, and he has not read the price yet.
    static void Raise(Scope& scope, float seconds = DoubleTap);

    // Covers the place of a button that disappears, because the player may be about to press it.
    static void RaiseOver(const RectTransform& button, float seconds = 1.5f);

    bool BlocksTouch(Vector2 pixel) const override;

private:
    static void Raise(Scope& scope, Rect pixels, float seconds);
    void Updated() override;

    Rect _pixels;
    float _secondsLeft = 0;
    bool _isSeen = false;
};

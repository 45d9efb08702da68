#pragma once

#include "engine/math/rect.h"
#include "engine/ui/core/element_part.h"

class RectTransform;
class Scope;

// Blocks taps for a moment where a tap has closed a screen, so that the next tap does not reach what was below.
class DoubleTapShield : public ElementPart {
public:
    // Covers the place of the last press, against the second half of a double tap.
    static void Raise(Scope& scope);

    // Covers a button that disappears by itself, because the player may be about to press it.
    static void RaiseOver(const RectTransform& button, float seconds = 1.5f);

    bool BlocksTouch(Vector2 pixel) const override;

private:
    static void Raise(Scope& scope, Rect pixels, float seconds);
    void Updated() override;

    Rect _pixels;
    float _secondsLeft = 0;
    bool _isSeen = false;
};

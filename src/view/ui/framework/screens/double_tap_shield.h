#pragma once

#include "engine/math/rect.h"
#include "engine/ui/core/element_part.h"

class RectTransform;
class Scope;

// Stands for a moment where a tap has closed a screen, in front of all that there is: the next tap would else reach
// what lay below.
class DoubleTapShield : public ElementPart {
public:
    // Where the last press was, against the second half of a double tap.
    static void Raise(Scope& scope);

    // Over a button that goes by itself, while the player may be about to press it.
    static void RaiseOver(const RectTransform& button, float seconds = 1.5f);

    bool BlocksTouch(Vector2 pixel) const override;

private:
    static void Raise(Scope& scope, Rect pixels, float seconds);
    void Updated() override;

    Rect _pixels;
    float _secondsLeft = 0;
    bool _isSeen = false;
};

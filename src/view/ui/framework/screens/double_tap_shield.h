#pragma once

#include "engine/ui/core/element_part.h"

// Stands for a moment where a tap has closed a screen, in front of all that there is: the second half of a double tap
// would else reach what lay below.
class DoubleTapShield : public ElementPart {
public:
    // Where the last press was.
    static void Raise(Scope& scope);

    bool BlocksTouch(Vector2 pixel) const override;

private:
    Vector2 _place;
    float _reach = 0;
};

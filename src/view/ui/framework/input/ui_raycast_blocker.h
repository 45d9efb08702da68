#pragma once

#include "engine/ui/core/element_part.h"

// Catches every tap and drag, on a canvas in front of all others.
class UIRaycastBlocker : public ElementPart {
public:
    bool BlocksTouch(Vector2) const override { return true; }
};

namespace Miscs {

// Makes the blocker of a scene, unless it has one. Destroying its object frees the screen again.
void CreateUIRaycastBlocker(Scope& scene);

}  // namespace Miscs

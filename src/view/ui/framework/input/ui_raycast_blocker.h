#pragma once

#include "engine/ui/core/element_part.h"

// Catches every tap and drag on a scene. Dialogs on canvases that outlive the scene stay usable.
class UIRaycastBlocker : public ElementPart {
public:
    bool BlocksTouch(Vector2) const override { return true; }
};

namespace Miscs {

// Blocks all taps and drags in a scene, until the UIRaycastBlocker's object is destroyed.
void CreateUIRaycastBlocker(Scope& scene);

}  // namespace Miscs

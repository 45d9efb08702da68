#pragma once

#include "engine/object/component.h"

// While it runs the interface covers the whole screen: no tap and no drag reaches the map.
class UIRaycastBlocker : public Component {
    void Created() override;
};

namespace Miscs {

// Unless the scene has one. Destroying its object frees the screen again.
void CreateUIRaycastBlocker(Scope& scene);

}  // namespace Miscs

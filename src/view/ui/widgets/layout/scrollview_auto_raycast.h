#pragma once

#include <vector>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"

// Not used by the game yet. Lets touches through a list that is visible as a whole.
class ScrollviewAutoRaycast : public Component {
    void Started() override;

    void Collect(Object& object);
    void Check();

    Ref<ScrollRect> _scrollRect;
    std::vector<Ref<Image>> _raycastTargets;
};

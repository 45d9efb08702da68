#pragma once

#include <vector>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"

// Not used by the game yet. While the whole list is visible, its images let touches through to what is behind.
class ScrollviewAutoRaycast : public Component {
    void Started() override;

    void Collect(Object& object);
    void Check();

    Ref<ScrollRect> _scrollRect;
    std::vector<Ref<Image>> _raycastTargets;
};

#pragma once

#include <vector>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"

// Not used by the game yet.
// While all of its list is seen, the list's own images let touches through to what lies behind.
class ScrollviewAutoRaycast : public Component {
    void Started() override;

    void Collect(Object& object);
    void Check();

    Ref<ScrollRect> _scrollRect;
    std::vector<Ref<Image>> _raycastTargets;
};

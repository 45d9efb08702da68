#pragma once

#include "engine/ui/core/rect_transform.h"

// Stands on the copy of a counter, which is shown above the screen that covers the original so that icons have
// something to fly into. It vanishes as soon as the original can be seen again.
class FlyingTargetCopy : public Component {
public:
    Ref<RectTransform> original;

    // Whether a touch at the element's middle would miss it.
    static bool IsUIElementCovered(const RectTransform& element);

    void ShowSelf();
    void HideSelf();  // When the icons have arrived.

    RECORD(FlyingTargetCopy, original)

private:
    void Updated() override;
};

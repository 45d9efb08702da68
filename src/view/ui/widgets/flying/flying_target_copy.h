#pragma once

#include "engine/ui/core/rect_transform.h"

// A copy of an element. While a screen covers the original, flying icons fly to the copy.
class FlyingTargetCopy : public Component {
public:
    Ref<RectTransform> original;

    // Whether a touch at the element's middle would miss it.
    static bool IsUIElementCovered(const RectTransform& element);

    void ShowSelf();
    void HideSelf();  // Call this when the icons have arrived.

    RECORD(FlyingTargetCopy, original)

private:
    void Updated() override;
};

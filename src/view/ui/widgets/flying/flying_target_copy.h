#pragma once

#include "engine/ui/core/rect_transform.h"

// The copy of a counter, shown in front of a screen that covers the original, as a target for flying icons. It
// disappears as soon as the original is visible again.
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

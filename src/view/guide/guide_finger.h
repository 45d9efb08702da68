#pragma once

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "engine/ui/core/rect_transform.h"

// A finger or an arrow (templates "guide_finger" and "guide_arrow") that points at an element or a place. Set its
// target in the frame that creates it.
class GuideFinger : public Component {
public:
    Ref<Object> followTarget;
    Vector3 constantPosition;  // In the world. Used without a target.
    Ref<Object> hand;          // Points from beside an element, so that its text stays readable. Null for an arrow.

    RECORD(GuideFinger, followTarget, constantPosition, hand)

private:
    void Started() override;
    void LateUpdated() override;
    void ReachFor(const Rect& element);
};

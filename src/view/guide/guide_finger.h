#pragma once

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "engine/ui/core/rect_transform.h"

// Points at an element or a place. Set the target in the frame that creates the finger.
class GuideFinger : public Component {
public:
    Ref<Object> followTarget;
    Vector3 constantPosition;  // In the world. Used without a target.
    Ref<Object> hand;          // The hand that touches the element's edge. Null if an arrow is shown instead.

    RECORD(GuideFinger, followTarget, constantPosition, hand)

private:
    void Started() override;
    void LateUpdated() override;
    void ReachFor(const Rect& element);
};

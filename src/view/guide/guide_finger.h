#pragma once

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "engine/ui/core/rect_transform.h"

// A finger, or an arrow, that stays on an element, on an object of the world, or on a place there: the templates
// "guide_finger" and "guide_arrow". Its maker sets the target before the frame ends.
class GuideFinger : public Component {
public:
    Ref<Object> followTarget;
    Vector3 constantPosition;  // Without a target.
    Ref<Object> hand;          // Points from beside an element, to leave its words free. An arrow has none.

    RECORD(GuideFinger, followTarget, constantPosition, hand)

private:
    void Started() override;
    void LateUpdated() override;
    void ReachFor(const Rect& element);
};

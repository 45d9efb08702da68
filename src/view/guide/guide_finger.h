#pragma once

#include "engine/object/object.h"
#include "engine/record/math_json.h"

// A finger, or an arrow, that stays on an element, on an object of the world, or on a place there: the templates
// "guide_finger" and "guide_arrow". Its maker sets the target before the frame ends.
class GuideFinger : public Component {
public:
    Ref<Object> followTarget;
    Vector3 constantPosition;  // Without a target.

    RECORD(GuideFinger, followTarget, constantPosition)

private:
    void Started() override;
    void LateUpdated() override;
};

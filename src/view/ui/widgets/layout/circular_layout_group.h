#pragma once

#include <vector>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "sim/math/fix.h"

// Not used by the game yet. Places its active children on a circle, counterclockwise.
class CircularLayoutGroup : public Component {
public:
    float startAngle = 90;  // The top.
    float radius = 250;
    Vector2 cellSize;
    bool autoFill = false;           // Leaves no gap for inactive children.
    bool refreshWhenUpdate = false;  // Arranges the children twice a second, in match time.

    void ArrangeChildren();

    RECORD(CircularLayoutGroup, startAngle, radius, cellSize, autoFill, refreshWhenUpdate)

private:
    void Started() override { ArrangeChildren(); }
    void Updated() override;

    std::vector<Ref<Object>> _activatedChildrenList;
    Fix _nextRefresh;
};

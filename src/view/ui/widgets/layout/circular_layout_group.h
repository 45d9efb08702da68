#pragma once

#include <vector>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "sim/math/fix.h"

// Not used by the game yet.
// Places its active children on a circle, against the clock, in the order in which they became active.
class CircularLayoutGroup : public Component {
public:
    float startAngle = 90;  // The top.
    float radius = 250;
    Vector2 cellSize;
    bool autoFill = false;           // Else inactive children leave a gap at the end.
    bool refreshWhenUpdate = false;  // Twice in a second of a match.

    void ArrangeChildren();

    RECORD(CircularLayoutGroup, startAngle, radius, cellSize, autoFill, refreshWhenUpdate)

private:
    void Started() override { ArrangeChildren(); }
    void Updated() override;

    std::vector<Ref<Object>> _activatedChildrenList;
    Fix _nextRefresh;
};

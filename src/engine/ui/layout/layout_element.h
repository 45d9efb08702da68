#pragma once

#include "engine/ui/core/rect_transform.h"

// Overrules what its element asks of a layout; a 0 leaves that as it is. A size to prefer is the rectangle's own.
//
//     "LayoutElement": {"flexible": [1, 0], "min": [80, 0], "max": [400, 0]}      "LayoutElement": {"ignoreLayout":
//     true}
class LayoutElement : public ElementPart {
public:
    // Code that changes one marks the layout dirty.
    Vector2 min, max;
    Vector2 flexible;  // Its share of the room that is left over.
    bool ignoreLayout = false;

    void Limit(Axis axis, Extent& extent) const override;
    bool IgnoresLayout() const override { return ignoreLayout; }

    RECORD(LayoutElement, min, max, flexible, ignoreLayout)
};

#pragma once

#include "engine/ui/core/rect_transform.h"

// Overrides the size that its element requests. 0 changes nothing.
//
//     "LayoutElement": {"flexible": [1, 0], "min": [80, 0], "max": [400, 0]}
//     "LayoutElement": {"ignoreLayout": true}
class LayoutElement : public ElementPart {
public:
    // After changing a field, call RectTransform::MarkLayoutDirty.
    Vector2 min, max;
    Vector2 flexible;  // The weight for sharing the remaining room.
    bool ignoreLayout = false;

    void Limit(Axis axis, Extent& extent) const override;
    bool IgnoresLayout() const override { return ignoreLayout; }

    RECORD(LayoutElement, min, max, flexible, ignoreLayout)
};

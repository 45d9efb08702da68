#pragma once

#include "engine/ui/layout/layout_group.h"

// Places its children in a line. If there is room left, the flexible ones share it:
//
//     "Row": 8      "Column": {"spacing": 8, "padding": [24, 16], "align": "top_left", "equal": true}
class LinearLayoutGroup : public LayoutGroup {
public:
    Axis Direction() const { return _direction; }

    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Change(_spacing, spacing); }

    Extent Measure(Axis axis) override;
    void ArrangeChildren(Axis axis) override;

    void ReadShort(JsonReader& json) { _spacing = json.Float(); }

protected:
    LinearLayoutGroup(Axis direction, Anchor alignment) : LayoutGroup(alignment), _direction(direction) {}

private:
    Extent Largest(Axis axis) const;
    Extent Sum() const;
    float Gaps() const;
    void ArrangeInLine();
    void ArrangeAcross();

    const Axis _direction;
    float _spacing = 0;
    bool _equal = false;  // All children get the same length.

public:
    RECORD_OF_BASE(LinearLayoutGroup, LayoutGroup, _spacing, _equal)
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
public:
    HorizontalLayoutGroup() : LinearLayoutGroup(Axis::Horizontal, Anchor::Left) {}
};

class VerticalLayoutGroup : public LinearLayoutGroup {
public:
    VerticalLayoutGroup() : LinearLayoutGroup(Axis::Vertical, Anchor::Top) {}
};

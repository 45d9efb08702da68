#pragma once

#include "engine/ui/layout/layout_group.h"

// Places its children in cells of one size:
//
//     "Grid": {"cellSize": [96, 96], "spacing": [8, 8], "constraint": "fixed_column_count", "constraintCount": 4}
class GridLayoutGroup : public LayoutGroup {
public:
    enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
    enum class Constraint { Flexible, FixedColumnCount, FixedRowCount };

    GridLayoutGroup() : LayoutGroup(Anchor::TopLeft) {}

    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size) { Change(_cellSize, size); }
    Vector2 Spacing() const { return _spacing; }
    void SetSpacing(Vector2 spacing) { Change(_spacing, spacing); }

    // The corner of the grid in which the first child is placed.
    Corner StartCorner() const { return _startCorner; }
    void SetStartCorner(Corner corner) { Change(_startCorner, corner); }
    // The direction in which the second child follows.
    Axis StartAxis() const { return _startAxis; }
    void SetStartAxis(Axis axis) { Change(_startAxis, axis); }

    Constraint GetConstraint() const { return _constraint; }
    void SetConstraint(Constraint constraint) { Change(_constraint, constraint); }
    int ConstraintCount() const { return _constraintCount; }
    void SetConstraintCount(int count) { Change(_constraintCount, count); }

    Extent Measure(Axis axis) override;
    void ArrangeChildren(Axis axis) override;

private:
    int CellsAlong(Axis axis) const;
    float LengthOf(int cells, Axis axis) const;

    Vector2 _cellSize = {100, 100}, _spacing;
    Corner _startCorner = Corner::UpperLeft;
    Axis _startAxis = Axis::Horizontal;
    Constraint _constraint = Constraint::Flexible;
    int _constraintCount = 2;

public:
    RECORD_OF_BASE(GridLayoutGroup, LayoutGroup, _cellSize, _spacing, _startCorner, _startAxis, _constraint,
                   _constraintCount)
};

/*
 * Measures and fills a grid by counting the cells along each axis. In a flexible grid the row
 * count follows from the current width, so the width must be settled before the height is
 * measured.
 */
#include "engine/ui/layout/grid_layout_group.h"

#include <algorithm>

Extent GridLayoutGroup::Measure(Axis axis) {
    const float padding = Along(axis, Padding().Size());
    if (axis == Axis::Horizontal && _constraint == Constraint::Flexible) {
        return {padding + LengthOf(std::min(ChildCount(), 1), axis), padding + LengthOf(ChildCount(), axis), 0};
    }
    const float length = padding + LengthOf(CellsAlong(axis), axis);
    return {length, length, 0};
}

void GridLayoutGroup::ArrangeChildren(Axis axis) {
    const int cells = CellsAlong(axis), inLine = CellsAlong(_startAxis);
    // In Corner's values, bit 1 means right and bit 2 means lower.
    const bool backwards = int(_startCorner) & (axis == Axis::Horizontal ? 1 : 2);
    const float start = AlignedOffset(axis, LengthOf(cells, axis));
    int index = 0;
    ForEachChild([&](RectTransform& child) {
        const int cell = axis == _startAxis ? index % inLine : index / inLine;
        const float offset = float(backwards ? cells - 1 - cell : cell) * Along(axis, _cellSize + _spacing);
        Place(child, axis, start + offset, Along(axis, _cellSize));
        ++index;
    });
}

int GridLayoutGroup::CellsAlong(Axis axis) const {
    const int count = ChildCount();
    if (count == 0) return 0;
    const Axis given = _constraint == Constraint::FixedRowCount ? Axis::Vertical : Axis::Horizontal;
    // The last cell needs no spacing, hence the added one: a room of 200 fits (200 + 8) / (96 + 8)
    // = 2 cells. The 0.01 absorbs rounding errors.
    const float fitting = (Room(given) + _spacing.x + 0.01f) / std::max(_cellSize.x + _spacing.x, 1.0f);
    const int cells = std::clamp(_constraint == Constraint::Flexible ? int(fitting) : _constraintCount, 1, count);
    // Rounds up: 5 children in 2 columns need 3 rows.
    return axis == given ? cells : (count + cells - 1) / cells;
}

float GridLayoutGroup::LengthOf(int cells, Axis axis) const {
    return cells == 0 ? 0 : float(cells) * Along(axis, _cellSize + _spacing) - Along(axis, _spacing);
}

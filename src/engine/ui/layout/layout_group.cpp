/*
 * Gives layout groups their shared arithmetic for counting, aligning and placing children inside
 * the padding.
 */
#include "engine/ui/layout/layout_group.h"

int LayoutGroup::ChildCount() const {
    int count = 0;
    ForEachChild([&](RectTransform&) { ++count; });
    return count;
}

float LayoutGroup::Room(Axis axis) const { return Along(axis, GetRectTransform().Size() - _padding.Size()); }

float LayoutGroup::AlignedOffset(Axis axis, float length) const {
    const Vector2 point = Anchors::Of(_align).Middle();
    // Offsets run downwards but point.y runs upwards, hence 1 - y. The result is negative if the
    // children are longer than the room.
    return (Room(axis) - length) * (axis == Axis::Horizontal ? point.x : 1 - point.y);
}

void LayoutGroup::Place(RectTransform& child, Axis axis, float offset, float length) const {
    const Rect inside = _padding.Inside(GetRectTransform().GetRect());
    child.PlaceAlong(axis, axis == Axis::Horizontal ? inside.x + offset : inside.Max().y - offset - length, length);
}

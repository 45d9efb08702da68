/*
 * Lays children out in a line by combining their extents: added up along the line, and the largest
 * across it. Arranging measures the children again and divides the actual room, first between
 * minimum and preferred lengths, then among flexible children.
 */
#include "engine/ui/layout/linear_layout_group.h"

#include <algorithm>

Extent LinearLayoutGroup::Measure(Axis axis) {
    const Extent children = axis == _direction ? Sum() : Largest(axis);
    const float around = Along(axis, Padding().Size()) + (axis == _direction ? Gaps() : 0);
    return {children.min + around, children.preferred + around, children.flexible};
}

void LinearLayoutGroup::ArrangeChildren(Axis axis) { axis == _direction ? ArrangeInLine() : ArrangeAcross(); }

Extent LinearLayoutGroup::Largest(Axis axis) const {
    Extent largest;
    ForEachChild([&](RectTransform& child) { largest = Larger(largest, child.Measure(axis)); });
    return largest;
}

Extent LinearLayoutGroup::Sum() const {
    Extent sum;
    const Extent largest = _equal ? Largest(_direction) : Extent{};
    ForEachChild([&](RectTransform& child) {
        // Equal children each count as the largest one, so the requested length suffices for all.
        const Extent one = _equal ? largest : child.Measure(_direction);
        sum = {sum.min + one.min, sum.preferred + one.preferred, sum.flexible + one.flexible};
    });
    return sum;
}

float LinearLayoutGroup::Gaps() const { return _spacing * float(std::max(ChildCount() - 1, 0)); }

void LinearLayoutGroup::ArrangeInLine() {
    const Extent sum = Sum();
    const float room = Room(_direction) - Gaps();
    // The share of the way from minimum to preferred that the room allows: minimum 100, preferred
    // 200 and room 150 give 0.5. Below the minimum it is 0, and the children overflow.
    const float granted =
        sum.preferred > sum.min ? std::clamp((room - sum.min) / (sum.preferred - sum.min), 0.f, 1.f) : 1;
    const float shared = sum.flexible > 0 ? std::max(room - sum.preferred, 0.0f) : 0;
    const float equalShare = std::max(room, 0.0f) / float(std::max(ChildCount(), 1));

    // Equal children fill the room, so there is nothing to align.
    float offset = _equal ? 0 : AlignedOffset(_direction, Lerp(sum.min, sum.preferred, granted) + shared + Gaps());
    ForEachChild([&](RectTransform& child) {
        const Extent extent = child.Measure(_direction);
        // Weights 1 and 3 split 80 spare units into 20 and 60.
        const float extra = shared > 0 ? shared * extent.flexible / sum.flexible : 0;
        const float length = _equal ? equalShare : Lerp(extent.min, extent.preferred, granted) + extra;
        Place(child, _direction, offset, length);
        offset += length + _spacing;
    });
}

void LinearLayoutGroup::ArrangeAcross() {
    const Axis axis = Across(_direction);
    ForEachChild([&](RectTransform& child) {
        const Extent extent = child.Measure(axis);
        const bool fills = child.FillsLine(axis) || extent.flexible > 0;
        // The minimum wins over the room, so a child can stick out.
        const float length = std::max(extent.min, fills ? Room(axis) : std::min(extent.preferred, Room(axis)));
        Place(child, axis, AlignedOffset(axis, length), length);
    });
}

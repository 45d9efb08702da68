#pragma once

#include "engine/ui/core/rect_transform.h"

// Sizes and places its element's active children, in their order, inside a padding.
class LayoutGroup : public ElementPart {
public:
    Edges Padding() const { return _padding; }
    void SetPadding(Edges padding) { Change(_padding, padding); }

    // Where the children are placed if there is room left.
    Anchor ChildAlignment() const { return _align; }
    void SetChildAlignment(Anchor alignment) { Change(_align, alignment); }

    bool ArrangesChildren() const override { return true; }

protected:
    explicit LayoutGroup(Anchor alignment) : _align(alignment) {}

    template <typename T>
    void Change(T& setting, T value) {
        if (setting == value) return;
        setting = value;
        GetRectTransform().MarkLayoutDirty();
    }

    template <typename Visitor>
    void ForEachChild(Visitor visit) const {
        for (const Ref<RectTransform>& child : GetRectTransform().Children()) {
            if (child->IsInLayout()) visit(*child);
        }
    }
    int ChildCount() const;

    // The room for the children is the element without its padding. Offsets start at the room's left or upper side.
    float Room(Axis axis) const;
    float AlignedOffset(Axis axis, float length) const;
    void Place(RectTransform& child, Axis axis, float offset, float length) const;

private:
    Edges _padding;
    Anchor _align;

public:
    RECORD(LayoutGroup, _padding, _align)
};

#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "engine/math/rect.h"
#include "engine/object/object.h"
#include "engine/record/edges_json.h"
#include "engine/record/math_json.h"
#include "engine/ui/core/element_part.h"

// Makes an object an element of the interface: a rectangle that is anchored to its parent's.
// The object's world position is that of the pivot, in pixels of the screen.
// Without a "rect", an element fills its parent. In a template:
//
//     "rect": [200, 56]                       a size, in the middle
//     "rect": ["top_left", 16, -16, 200, 56]  an anchor that is also the pivot, an offset, and a size
//     "rect": {"anchor": "fill_top", "size": [0, 64], "margin": [16, 8], "at": [0, 0], "pivot": [0.5, 1]}
//
// In a row or a column, a size of 0 means the size of the content.
// With stretched anchors, a height of 0 fills the row instead, and a width of 0 fills the column.
class RectTransform final : public Component {
public:
    // Adds a RectTransform if it is missing.
    static RectTransform& Of(Object& object);

    // The element's rectangle in its own units, relative to the pivot.
    const Rect& GetRect() const { return _rect; }
    Vector2 Size() const { return _rect.Size(); }

    void SetPlacement(Anchor anchor, Vector2 anchoredPosition, Vector2 sizeDelta);

    // The offset from the anchors to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);

    // How much larger the element is than the space between its anchors, unless a layout gives it another size.
    Vector2 SizeDelta() const { return _size; }
    void SetSizeDelta(Vector2 size);
    void SetSize(Vector2 size);  // Sets the whole size, whatever the anchors are.

    // SetAnchors and SetPivot keep the anchored position and the size delta.
    Anchors GetAnchors() const;
    void SetAnchors(Anchors anchors);
    Vector2 Pivot() const { return _pivot.value_or(GetAnchors().Middle()); }
    void SetPivot(Vector2 pivot);

    // These convert between the element's own units and pixels of the screen.
    Rect WorldRect() const;
    Vector2 ToScreen(Vector2 ownPoint) const;
    Vector2 FromScreen(Vector2 pixel) const;
    bool Contains(Vector2 pixel, float margin = 0) const;  // False at a scale of 0.

    RectTransform* Parent() const;
    std::span<const Ref<RectTransform>> Children() const;  // Includes inactive ones.
    std::span<const Ref<ElementPart>> Parts() const;       // Only enabled ones.
    ElementState State() const;                            // Set by the parts of this element and of its ancestors.
    bool IsInReach() const;                                // False at a scale of 0, or if State() keeps pointers away.

    // Updates the layout before the next frame is drawn.
    void MarkLayoutDirty();
    // Updates the layout at once.
    void RebuildLayoutNow();

    // Layout groups arrange children with these. `start` is the child's left or lower side, in the parent's units.
    bool IsInLayout() const;
    bool FillsLine(Axis axis) const;
    Extent Measure(Axis axis);
    void PlaceAlong(Axis axis, float start, float length);

    void ReadShort(JsonReader& json);

private:
    struct AxisLayout {
        std::optional<Extent> extent;
        std::optional<float> length;  // If set, replaces the length that follows from the anchors.
        bool arranged = false;
    };

    void Created() override;
    void ChildAdded(Object& child) override;
    void Rearranged() override;

    void Follow(RectTransform* parent);
    void TakeMargin();
    Vector2 AnchorPoint() const;
    std::array<Vector2, 4> WorldCorners() const;  // From the lower left one, clockwise.
    void Resolve();
    void MoveTo(Vector2 anchoredPosition);

    AxisLayout& LayoutOf(Axis axis) { return _layout[size_t(axis)]; }
    bool ArrangesChildren() const;
    bool FitsContent(Axis axis) const;
    RectTransform* ArrangingParent() const;
    void Resized(Vector2 before);
    void MarkPending();
    void LayOut();
    void Arrange(Axis axis);

    std::optional<Anchors> _anchor;
    std::optional<Vector2> _pivot;
    Vector2 _at, _size;
    Edges _margin;  // From a template. Becomes part of _at and _size when the element is placed.

    bool _placed = false;  // Whether the element is in a scene and follows its parent.
    Ref<RectTransform> _parent;
    Rect _rect;
    Vector2 _position;  // The local position that MoveTo last gave the object.

    mutable std::vector<Ref<RectTransform>> _children;
    mutable std::vector<Ref<ElementPart>> _parts;
    mutable bool _knowsChildren = false, _knowsParts = false;

    std::array<AxisLayout, 2> _layout;
    bool _pending = true;  // This element or one below it needs a new layout.

public:
    RECORD(RectTransform, _anchor, _pivot, _at, _size, _margin)
};

#pragma once

#include <algorithm>

#include "engine/object/component.h"
#include "engine/ui/core/anchor.h"

class Painter;
class RectTransform;

// The size that an element requests along one axis.
struct Extent {
    float min = 0, preferred = 0, flexible = 0;  // `flexible` is the weight for sharing the remaining room.
};

constexpr Extent Larger(Extent a, Extent b) {
    return {std::max(a.min, b.min), std::max(a.preferred, b.preferred), std::max(a.flexible, b.flexible)};
}

// The state that an element passes on to everything below it.
struct ElementState {
    float opacity = 1;
    bool gray = false;
    bool interactable = true;    // If false, it gets no pointers, but still covers what is behind.
    bool blocksRaycasts = true;  // If false, pointers go through it.
    float swell = 1;             // Scales the picture of the element and of everything below it, except canvases.
};

// A component that takes part in the layout, the drawing or the hit tests of its element.
// The virtual functions below may run before Created, and must not add or remove objects.
class ElementPart : public Component {
public:
    RectTransform& GetRectTransform() const;

    // Layout. Widths are computed first, so that heights can depend on them.
    // When a result changes, call RectTransform::MarkLayoutDirty.
    virtual Extent Measure(Axis) { return {}; }  // The content's size. An element with a fixed size ignores it.
    virtual void Limit(Axis, Extent&) const {}   // May change the size that the element requests.
    virtual bool FitsContent(Axis) const { return false; }
    virtual bool IgnoresLayout() const { return false; }  // Ignores the layout of its parent.
    virtual bool ArrangesChildren() const { return false; }
    virtual void ArrangeChildren(Axis) {}

    // These are called in each frame to draw the element. The painter uses the element's own units.
    virtual void Amend(ElementState&) const {}
    virtual void Paint(Painter&) {}
    virtual bool ClipChildren(Painter&) { return false; }  // True when it has pushed a clip or a mask.
    virtual bool StandsApart() const { return false; }     // Drawn and hit separately from its parent.

    // Hit tests. The argument is a pixel of the screen.
    virtual bool BlocksTouch(Vector2) const { return false; }
    virtual bool LetsTouchIn(Vector2) const { return true; }  // Whether its children can be hit.

private:
    mutable Ref<RectTransform> _rectTransform;
};

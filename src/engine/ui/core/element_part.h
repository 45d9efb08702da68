#pragma once

#include <algorithm>

#include "engine/object/component.h"
#include "engine/ui/core/anchor.h"

class Painter;
class RectTransform;

// What an element asks of a layout along one axis. Room that is left over is shared out by `flexible`.
struct Extent {
    float min = 0, preferred = 0, flexible = 0;
};

constexpr Extent Larger(Extent a, Extent b) {
    return {std::max(a.min, b.min), std::max(a.preferred, b.preferred), std::max(a.flexible, b.flexible)};
}

// What an element hands down to all that hangs from it.
struct ElementState {
    float opacity = 1;
    bool gray = false;
    bool interactable = true;    // Else it still covers what lies behind, but hears of no pointer.
    bool blocksRaycasts = true;  // Else pointers go through it.
    float swell = 1;             // Only seen: scales it about its middle, as a pressed button does. Not handed down.
};

// A component that takes part in how its element is laid out, drawn or hit, for as long as it is switched on.
// It may be asked before its Created, and must not add or remove objects while it is asked.
class ElementPart : public Component {
public:
    RectTransform& GetRectTransform() const;

    // Layout. All widths come first: when a part measures its height, its rectangle has the final width.
    // Answers are kept until RectTransform::MarkLayoutDirty.
    virtual Extent Measure(Axis) { return {}; }  // Of its content. The largest of an element's parts counts.
    virtual void Limit(Axis, Extent&) const {}   // The last word.
    virtual bool FitsContent(Axis) const { return false; }
    virtual bool IgnoresLayout() const { return false; }  // Its parent's.
    virtual bool ArrangesChildren() const { return false; }
    virtual void ArrangeChildren(Axis) {}

    // Drawing, in each frame. The painter is set to the element's own units.
    virtual void Amend(ElementState&) const {}
    virtual void Paint(Painter&) {}
    virtual bool ClipChildren(Painter&) { return false; }  // True when it has pushed a clip or a mask.
    virtual bool StandsApart() const { return false; }     // Drawn and hit in a turn of its own: a canvas.

    // Pointers, at a pixel of the screen.
    virtual bool BlocksTouch(Vector2) const { return false; }
    virtual bool LetsTouchIn(Vector2) const { return true; }  // To its children.

private:
    mutable Ref<RectTransform> _rectTransform;
};

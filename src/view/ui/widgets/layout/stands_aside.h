#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// Moves its element to a free place on the screen, if there is one.
class StandsAside : public Component {
public:
    Ref<RectTransform> body;  // The visible part: this element or one of its children.
    Vector2 way;              // If `body` is a child, how far it slides in.

    // The area that the body covers after it has slid in, in pixels.
    Rect Place() const;

    RECORD(StandsAside, body, way)

private:
    void Created() override;
    void LateUpdated() override;
    Vector2 FindShift() const;
    bool IsFree(Vector2 shift) const;

    Vector2 _rest;                     // The body's offset in this element after it has slid in.
    Rect _home;                        // The body's area without `_shift`, in pixels.
    std::vector<Rect> _taken, _known;  // The taken places in this frame and in the last one. Both keep their capacity.
    Vector2 _shift;                    // In units of the canvas.
};

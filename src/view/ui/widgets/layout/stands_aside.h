#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// Moves an element that appears by itself over a match to the nearest place where it covers no text, picture or button.
class StandsAside : public Component {
public:
    Ref<RectTransform> body;  // The visible part: this element, or a child that moves in by itself.
    Vector2 way;              // How far that child moves from its place in the template.

    // The area that the body covers after it has slid in, in pixels.
    Rect Place() const;

    RECORD(StandsAside, body, way)

private:
    void Created() override;
    void LateUpdated() override;
    Vector2 FindShift() const;
    bool IsFree(Vector2 shift) const;

    Vector2 _rest;                     // The body's place in this element after it has moved in.
    Rect _home;                        // Its place without `_shift`, in pixels.
    std::vector<Rect> _taken, _known;  // The taken places in this frame and in the last one. Both keep their capacity.
    Vector2 _shift;                    // In units of the canvas.
};

#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// Moves what shows by itself over a match to the nearest place where it covers no words, pictures or buttons. What
// stands behind it on the canvas, from the HUD to the open windows, has its place first. It stays there as long as it
// can: what moves under a finger is hard to press.
class StandsAside : public Component {
public:
    Ref<RectTransform> body;  // What is seen: this element, or a child that comes in by a motion of its own.
    Vector2 way;              // How far that leads it from its place in the template.

    Rect Place() const;  // Where the body is seen once it has come in, in pixels.

    RECORD(StandsAside, body, way)

private:
    void Created() override;
    void LateUpdated() override;
    Vector2 FindShift() const;
    bool IsFree(Vector2 shift) const;

    Vector2 _rest;                     // Where the body lies in this element once it has come in.
    Rect _home;                        // In pixels, as what follows.
    std::vector<Rect> _taken, _known;  // Now, and when it was last moved. Both keep their room.
    Vector2 _shift;                    // In units of the canvas.
};

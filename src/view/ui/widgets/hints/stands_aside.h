#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// Moves what shows by itself over a match to the nearest place where it covers no words, pictures or buttons. What
// stands behind it on the canvas, from the HUD to the open windows, has its place first.
class StandsAside : public Component {
public:
    Ref<RectTransform> body;  // What is seen. It may move in this element.

    // Adds where a tree has words, pictures or buttons, in pixels; up to an object, if one is given. False when it has
    // come to that.
    static bool FindTaken(const RectTransform& tree, std::vector<Rect>& places, const Object* end = nullptr);

    RECORD(StandsAside, body)

private:
    void LateUpdated() override;
    Vector2 FindShift() const;

    Rect _home;                        // In pixels, as what follows.
    std::vector<Rect> _taken, _known;  // Now, and when it was last moved. Both keep their room.
    Vector2 _shift;                    // In units of the canvas.
};

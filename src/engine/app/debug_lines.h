#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/draw/draw_list.h"

class FrameClock;

// Lines that a developer draws over a scene: scene.Get<DebugLines>(). Not used by the game yet.
class DebugLines : public Owner {
public:
    explicit DebugLines(Scope& scene);

    // Shows a line for `seconds` of scaled time, and for one frame at least. Call it before ON_DRAW.
    void DrawLine(Vector3 from, Vector3 to, Color color, float seconds = 0);

private:
    struct Line {
        Vector3 from, to;
        Color color;
        double until;
    };

    void Draw(DrawList& list);

    const FrameClock& _clock;
    std::vector<Line> _lines;
    Mesh _mesh;
    Material _material{"line"};
};

namespace Miscs {

// Draws a green arrow for half a second. The angle is in degrees.
void DrawArrow(Scope& scene, Vector3 position, Vector3 direction, float headLength, float headAngle);
// Draws an arrow for one frame.
void DrawArrow(Scope& scene, Vector3 position, Vector3 direction, Color color, float headLength, float headAngle);

}  // namespace Miscs

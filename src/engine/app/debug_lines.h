#pragma once

#include <vector>

#include "engine/base/scope.h"
#include "engine/draw/draw_list.h"

class FrameClock;

// Not used by the game yet.
// Lines that a developer draws over a scene to see what the code means: scene.Get<DebugLines>().
class DebugLines : public Owner {
public:
    explicit DebugLines(Scope& scene);

    // For so many seconds of scaled time, and in this frame at least.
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

// From `position` to `position + direction`; the angle is in degrees. A green arrow stays for half a second, one of a
// colour for this frame.
void DrawArrow(Scope& scene, Vector3 position, Vector3 direction, float headLength, float headAngle);
void DrawArrow(Scope& scene, Vector3 position, Vector3 direction, Color color, float headLength, float headAngle);

}  // namespace Miscs

#pragma once

#include "engine/math/matrix.h"
#include "sim/ecs/base/unit_components.h"

class FrameClock;
class FrameSyncService;

// How far a figure moves and turns in one rendered frame.
struct MotionStep {
    static MotionStep Of(const FrameClock& clock);

    float factor = 0;   // In one frame, a figure moves this share (0 to 1) of the way to its simulated place.
    float degrees = 0;  // How far a gradual turn can go in one frame.
};

// Where a figure is drawn, and which way it faces.
struct FigureMotion {
    Vector3 position;
    float yaw = 0;  // Degrees from 0 to 360; at 0 it looks along +z, at 90 along +x.
    // If false, the next turn is immediate instead of gradual.
    bool knowsItsWay = true;

    void JumpTo(const FixedPosition& place);

    // Moves and turns the figure. Returns false if it was already at the place.
    bool Follow(const FixedPosition& place, MotionStep step);

    Matrix4 Place() const;
};

// Returns `place`, squashed and stretched by a hit. `flash` goes from 0 at the hit to 1 at the end.
Matrix4 Flinching(const Matrix4& place, float flash);

// Tells in each frame whether the match has just caught up on several ticks.
class CatchUpWatch {
public:
    bool HasJumped(const FrameSyncService& frames);

private:
    int _tick = -1;
};

// An object's scale along each of its own axes.
struct EcsScale {
    Vector3 value;

    // Replaces the scale of `place`.
    Matrix4 AppliedTo(Matrix4 place) const;
};

namespace MotionHelper {

inline Quaternion LookFromHelper(Vector3 direction) { return Quaternion::Between({0, 0, 1}, direction); }

Quaternion RotateAlongDirection(Vector3 direction, Quaternion rotation, float degreesPerSecond, float seconds);

// Degrees from 0 to below 360, clockwise seen from above.
float GetAngleBetween(Vector3 from, Vector3 to);

}  // namespace MotionHelper

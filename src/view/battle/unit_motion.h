#pragma once

#include "engine/math/matrix.h"
#include "sim/ecs/base/unit_components.h"

class FrameClock;
class FrameSyncService;

// What one rendered frame does to all that moves between the ticks.
struct MotionStep {
    static MotionStep Of(const FrameClock& clock);

    float factor = 0;   // The share of the gap to the simulated place that it closes, from 0 to 1.
    float degrees = 0;  // How far a figure turns at most.
};

// Where a figure is seen. It follows its simulated place, and turns about the vertical at a limited speed.
struct FigureMotion {
    Vector3 position;
    float yaw = 0;            // Degrees from 0 to 360; at 0 it looks along +z, at 90 along +x.
    bool knowsItsWay = true;  // Not after a jump, until it moves: then it turns there at once.

    // At once, as when it is first seen.
    void JumpTo(const FixedPosition& place);

    // Whether it was still on its way.
    bool Follow(const FixedPosition& place, MotionStep step);

    Matrix4 Place() const;
};

// A thing at that place as a blow squashes it, while the flash goes from 0 to 1.
Matrix4 Flinching(const Matrix4& place, float flash);

// Tells in each frame whether the match has just run more ticks than a played frame does. What moves then jumps to its
// place, and does not flash for what is past.
class CatchUpWatch {
public:
    bool HasJumped(const FrameSyncService& frames);

private:
    int _tick = -1;
};

// A scale along a thing's own axes, which may differ among them.
struct EcsScale {
    Vector3 value;

    // In place of the scale that `place` has.
    Matrix4 AppliedTo(Matrix4 place) const;
};

namespace MotionHelper {

// The shortest turn from +z to the direction.
inline Quaternion LookFromHelper(Vector3 direction) { return Quaternion::Between({0, 0, 1}, direction); }

// Rolled on about the level axis across the direction.
Quaternion RotateAlongDirection(Vector3 direction, Quaternion rotation, float degreesPerSecond, float seconds);

// Degrees from 0 to below 360, clockwise seen from above.
float GetAngleBetween(Vector3 from, Vector3 to);

}  // namespace MotionHelper

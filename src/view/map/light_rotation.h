#pragma once

#include <optional>

#include "engine/math/quaternion.h"
#include "engine/motion/curve.h"

class FrameClock;

// Swings a light slowly about the direction that it had at the start.
class LightRotation {
public:
    LightRotation(const FrameClock& clock, Quaternion& light) : _clock(clock), _light(light) {}

    // The light's swing about each axis. A curve's time runs from 0 to 1 in one period.
    Curve rotationX = Swings(2, 0.3f), rotationY = Swings(1, 1), rotationZ;
    float duration = 240;  // Seconds of a period.
    float magnitude = 5;   // In degrees. Multiplies the curves' values.

    void StartRotation();  // Swings the light around its present angles.
    void StopRotation() { _start.reset(); }
    void Update();  // Call this in each frame.

private:
    struct Start {
        Vector3 euler;
        double time;
    };

    static Curve Swings(int count, float height);  // Approximates `count` periods of a sine.

    const FrameClock& _clock;
    Quaternion& _light;
    std::optional<Start> _start;
};

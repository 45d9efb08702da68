#pragma once

#include <vector>

#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/record/record.h"

// A point of a curve. The tangents are the slopes with which the curve arrives and leaves.
struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0;
    RECORD(CurveKey, time, value, inTangent, outTangent)
};

// A value that changes over time. The keys are sorted by time.
struct Curve {
    std::vector<CurveKey> keys;
    RECORD(Curve, keys)

    // Straight lines from point to point: x is the time, y the value.
    static Curve Straight(const std::vector<Vector2>& points);

    // Constant before the first and after the last key. 0 without keys.
    float At(float time) const;
};

struct GradientKey {
    float time = 0;
    Color color;
    RECORD(GradientKey, time, color)
};

struct Gradient {
    std::vector<GradientKey> keys;
    RECORD(Gradient, keys)

    // Constant before the first and after the last key. White without keys.
    Color At(float time) const;
};

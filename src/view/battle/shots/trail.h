#pragma once

#include "engine/math/color.h"
#include "engine/math/matrix.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

// Gives a weapon a trail. Add it to the template that is named after the weapon's model.
class TrailComponentAuthoring : public Component {
public:
    float maxLength = 1;  // The trail is drawn up to twice as long as this.
    float width = 0.1f;
    Color color;
    RECORD(TrailComponentAuthoring, maxLength, width, color)
};

// The streak behind one weapon.
struct TrailComponentData {
    float MaxLength = 1;
    float ArcAngle = 0;  // In degrees. 0 gives a straight trail.

    Vector3 LastPos;  // Zero before the first call of Follow.
    float TotalDeltaDistance = 0;
    int DeltaDistanceCount = 0;

    // The trail curves by `Bend * Length` degrees from end to end. `Angle` is the side to which it curves, in degrees
    // around its axis: 0 is its left.
    float Length = 0, Bend = 0, Angle = 0;

    // Call this once a frame. The up axis of `place` points back along the flight.
    void Follow(const Matrix4& place, float seconds);
};

float DegreesBetween(Vector3 from, Vector3 to);

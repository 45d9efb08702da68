#pragma once

#include "engine/math/color.h"
#include "engine/math/matrix.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

// Gives a weapon a trail. It stands in the template that has the name of the weapon's model.
class TrailComponentAuthoring : public Component {
public:
    float maxLength = 1;  // A trail is drawn twice as long as it counts.
    float width = 0.1f;
    Color color;
    RECORD(TrailComponentAuthoring, maxLength, width, color)
};

// The streak behind one weapon. It grows as the weapon flies, and shrinks away when that lies still.
struct TrailComponentData {
    float MaxLength = 1;
    float ArcAngle = 0;  // In degrees, by which the flight sets out above the straight way.

    Vector3 LastPos;  // Zero: it has not started.
    float TotalDeltaDistance = 0;
    int DeltaDistanceCount = 0;

    // For the shader: it curves by `Bend` degrees a unit of length, towards the side that `Angle` tells.
    float Length = 0, Bend = 0, Angle = 0;

    // Once a frame. The place's up axis points back along the flight.
    void Follow(const Matrix4& place, float seconds);
};

// Between two directions, from 0 to 180.
float DegreesBetween(Vector3 from, Vector3 to);

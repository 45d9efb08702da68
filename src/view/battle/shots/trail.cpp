#include "view/battle/shots/trail.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float FastestTrail = 100;  // Movements at over twice this speed are jumps. They do not lengthen the trail.
constexpr float RestingStep = 0.001f;

// Returns the direction of the ground, in degrees around the trail's axis. 0 is the trail's left side.
float TurnToTheGround(const Matrix4& place) {
    constexpr Vector3 Down = {0, -1, 0};
    const Vector3 left = place.Direction({-1, 0, 0}), up = place.Direction({0, 1, 0});
    const float degrees = DegreesBetween(left, Down);
    return Dot(up, Cross(left, Down)) < 0 ? 360 - degrees : degrees;
}

}  // namespace

float DegreesBetween(Vector3 from, Vector3 to) { return Degrees(std::atan2(Length(Cross(from, to)), Dot(from, to))); }

void TrailComponentData::Follow(const Matrix4& place, float seconds) {
    const Vector3 last = std::exchange(LastPos, place.Point({}));
    const float step = Distance(last, LastPos) / 2;
    if (last == Vector3() || step > FastestTrail * seconds) return;
    if (step <= RestingStep && Length > 0) {
        Length = std::max(0.0f, Length - TotalDeltaDistance / float(DeltaDistanceCount));
        return;
    }
    TotalDeltaDistance += step;
    ++DeltaDistanceCount;
    Length = std::min(Length + step, MaxLength);
    if (Length > 0) Bend = ArcAngle / 2 / Length;
    Angle = TurnToTheGround(place);
}

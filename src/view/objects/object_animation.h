#pragma once

#include "engine/math/vector.h"

// Short animations of things on the map, as functions of the seconds since their start.
// Before the start they return their first value, and after the end their last.
namespace ObjectAnimation {

inline constexpr double LongestDuration = 1;

// These return the scale.
Vector3 Born(double seconds);                                // Springs up from nothing.
Vector3 ClickResponse(double seconds);                       // Swells along one axis after the other.
Vector3 ClickResponseBuilding(double seconds, float width);  // Swells for a moment, a wide building less.
float Vanish(double seconds);

// The height of a thing while it rises out of the ground. It starts at -`depth` and ends at 0.
float Rise(double seconds, float depth);

}  // namespace ObjectAnimation

#pragma once

#include "engine/math/vector.h"

// The short movements with which things on the map appear and answer a touch: what they look like so many seconds after
// the movement began. Before that and long after it they rest.
namespace ObjectAnimation {

inline constexpr double LongestDuration = 1;

// How it is scaled.
Vector3 Born(double seconds);                                // Springs up from nothing.
Vector3 ClickResponse(double seconds);                       // Swells along one axis after the other.
Vector3 ClickResponseBuilding(double seconds, float width);  // Swells for a moment, a wide building less.
float Vanish(double seconds);

// How high it stands: it comes out of the ground from `depth` below.
float Rise(double seconds, float depth);

}  // namespace ObjectAnimation

#pragma once

#include "engine/math/vector.h"

class Scope;

// Describes the soldier, enemy, ringer or explorer that the player taps. `reach`, in figure heights, is how far from
// the figure the tap may be. False if nobody stands there.
bool OnClickFigure(Scope& scene, Vector2 pixel, float reach);

#pragma once

#include "engine/math/vector.h"

class Scope;

// A tap on the map: a soldier, an enemy, a ringer or an explorer who stands within `reach`, in figures' heights, is
// named. False without one.
bool OnClickFigure(Scope& scene, Vector2 pixel, float reach);

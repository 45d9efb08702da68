#pragma once

#include "engine/math/vector.h"

class Scope;

// A tap on the map: a soldier, an enemy, a ringer or an explorer who stands there is named. Does nothing without one.
void OnClickFigure(Scope& scene, Vector2 pixel);

#pragma once

#include "engine/math/vector.h"

class Scope;

// Shows a description of the enemy, ringer, explorer or own soldier near `pixel`. False if there is none.
// `reach` is the largest distance of the figure from `pixel`, in figure heights. A tiny figure counts as taller.
bool OnClickFigure(Scope& scene, Vector2 pixel, float reach);

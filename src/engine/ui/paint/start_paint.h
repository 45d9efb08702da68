#pragma once

#include "engine/base/scope.h"

// Gives the app its Theme, Sprites, Atlas and Painter, from the packed data.
void StartPaint(Scope& app);

#pragma once

#include "engine/base/scope.h"

// Gives the app its Theme, Sprites, Atlas and Painter, from the packed data. Without such data the theme is empty.
void StartPaint(Scope& app);

#pragma once

#include "engine/base/scope.h"

// Gives the app what labels and fields need. Call it after StartPaint.
void StartText(Scope& app);

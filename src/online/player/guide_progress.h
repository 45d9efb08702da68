#pragma once

#include "online/player/known_guide.h"

// Returns the next map of the guide, or GuideDone. Players without an account get no guide.
int GuideProgress(Scope& scope);

// Sets the next map of the guide. Does nothing once the guide is done.
void SetGuideProgress(Scope& scope, int guideMap);

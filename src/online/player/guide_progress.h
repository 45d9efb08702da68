#pragma once

#include "online/player/known_guide.h"

// On which map the guide goes on, or GuideDone. It leads nobody who plays without an account.
int GuideProgress(Scope& scope);

// Notes on which map the guide goes on. Playing its maps again after the end changes nothing.
void SetGuideProgress(Scope& scope, int guideMap);

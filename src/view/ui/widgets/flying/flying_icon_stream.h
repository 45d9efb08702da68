#pragma once

#include "engine/base/scope.h"
#include "engine/routine/routine.h"
#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

class EUIViewManager;

// Lets `count` icons fly from near the middle of the screen into a target, one every `delay` seconds while the target
// exists. Without an `icon`, they show experience.
void ShowFlyingIconScreenPosOnly(Scope& scope, int count, Ref<RectTransform> target, SpriteRef icon, float delay);

// The routine of ShowFlyingIconScreenPosOnly, for a caller that runs it itself.
Routine ShowFlyingIconScreenPosOnlyImp(EUIViewManager& views, int count, Ref<RectTransform> target, SpriteRef icon,
                                       float delay);

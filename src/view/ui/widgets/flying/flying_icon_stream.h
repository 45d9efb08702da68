#pragma once

#include "engine/base/scope.h"
#include "engine/routine/routine.h"
#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

class EUIViewManager;

// Lets `count` icons fly into the target, one every `delay` seconds. Without an `icon`, they show experience.
void ShowFlyingIconScreenPosOnly(Scope& scope, int count, Ref<RectTransform> target, SpriteRef icon, float delay);

// The routine that ShowFlyingIconScreenPosOnly starts.
Routine ShowFlyingIconScreenPosOnlyImp(EUIViewManager& views, int count, Ref<RectTransform> target, SpriteRef icon,
                                       float delay);

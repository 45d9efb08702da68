#pragma once

#include "engine/base/scope.h"
#include "engine/routine/routine.h"
#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

class EUIViewManager;

// Lets icons fly from around the middle of the screen into a target, one every `delay` seconds for as long as that
// is there. They stand among the menu's screens, and without a picture show experience.
void ShowFlyingIconScreenPosOnly(Scope& scope, int count, Ref<RectTransform> target, SpriteRef icon, float delay);

// The routine of ShowFlyingIconScreenPosOnly, for a caller that runs it itself.
Routine ShowFlyingIconScreenPosOnlyImp(EUIViewManager& views, int count, Ref<RectTransform> target, SpriteRef icon,
                                       float delay);

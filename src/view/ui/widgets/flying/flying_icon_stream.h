#pragma once

#include "engine/routine/routine.h"
#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

// Lets icons fly from around the middle of the screen into a target, one every `delay` seconds for as long as that
// is there. They hang from the holder, and without a picture show experience.
void ShowFlyingIconScreenPosOnly(Object& holder, int count, Ref<RectTransform> target, SpriteRef icon, float delay);

// The same, for whoever runs it himself.
Routine ShowFlyingIconScreenPosOnlyImp(Ref<Object> holder, int count, Ref<RectTransform> target, SpriteRef icon,
                                       float delay);

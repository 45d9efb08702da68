#include "view/ui/framework/animation/pulse_animation.h"

#include "engine/ui/core/ui_tweens.h"

void PulseAnimation::Pulse() const {
    RectTransform& element = RectTransform::Of(GetObject());
    GetTweens().Kill(element);
    GetObject().SetLocalScale({scale, scale, scale});
    UiTweens::Scale(element, 1, duration);
}

#include "view/panels/boss/boss_event_panel_animation.h"

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"

void BossEventPanelAnimation::PlayBornAnimation() {
    SpeakerPanelAnimation::PlayBornAnimation();
    _bornTime = GetScope().Need<FrameClock>().UnscaledTime();
}

bool BossEventPanelAnimation::IsReferenceValid() const {
    return itemModule.itemHolder && SpeakerPanelAnimation::IsReferenceValid();
}

void BossEventPanelAnimation::PlayShowAnimation() {
    if (CheckReferences())
        ShowItemsSequentially(*itemModule.itemHolder, itemModule.itemShowDelay, itemModule.itemShowInterval);
}

void BossEventPanelAnimation::PlaySpecialAnimation1() {
    const double age = GetScope().Need<FrameClock>().UnscaledTime() - _bornTime;
    if (CheckReferences() && age >= GetBornAnimDuration()) PopBubble();
}

void BossEventPanelAnimation::PlaySpecialAnimation2() {
    if (CheckReferences()) HideBubble();
}

#pragma once

#include "view/panels/dialogs/speaker_panel_animation.h"

// The boss speaks now and then, and his offers come one after the other.
class BossEventPanelAnimation : public SpeakerPanelAnimation {
public:
    struct ItemModule {
        Ref<Object> itemHolder;
        float itemShowDelay = 0.1f, itemShowInterval = 0.05f;
        RECORD(ItemModule, itemHolder, itemShowDelay, itemShowInterval)
    };
    ItemModule itemModule;

    void PlayBornAnimation() override;
    void PlayShowAnimation() override;
    void PlaySpecialAnimation1() override;  // The boss speaks. While the panel opens, his bubble comes with it.
    void PlaySpecialAnimation2() override;  // and falls silent.
    bool IsReferenceValid() const override;

    RECORD_OF_BASE(BossEventPanelAnimation, SpeakerPanelAnimation, itemModule)

private:
    double _bornTime = 0;
};

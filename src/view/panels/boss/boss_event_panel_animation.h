#pragma once

#include "view/panels/dialogs/speaker_panel_animation.h"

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
    void PlaySpecialAnimation1() override;  // Pops up the speech bubble, but not while the panel opens.
    void PlaySpecialAnimation2() override;  // Hides the speech bubble.
    bool IsReferenceValid() const override;

    RECORD_OF_BASE(BossEventPanelAnimation, SpeakerPanelAnimation, itemModule)

private:
    double _bornTime = 0;
};

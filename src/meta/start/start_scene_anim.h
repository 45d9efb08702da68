#pragma once

#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"

class StartSceneAnim : public Component {
public:
    Ref<Image> imgBlackCover, imgScreenshotBlur, imgLogoBlur, imgContinueHightlight;
    Ref<RectTransform> logoHolder, infoHolder;
    Ref<CanvasGroup> btnCanvasGroup;
    float bornDelay = 0.6f, bornDuration = 0.6f;  // Seconds.

    void BornAnim();
    void CloseAnim();
    static float GetTransitionDelayTime() { return 1; }

    RECORD(StartSceneAnim, imgBlackCover, imgScreenshotBlur, imgLogoBlur, imgContinueHightlight, logoHolder, infoHolder,
           btnCanvasGroup, bornDelay, bornDuration)
};

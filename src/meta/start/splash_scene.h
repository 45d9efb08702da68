#pragma once

#include "engine/ui/core/image.h"

class Scenes;

// Shows the game's first picture, then opens the start scene.
class SplashScene : public Component {
public:
    Ref<Image> coverImage;
    float showTime = 1, fadeDuration = 2;  // Seconds.
    float targetAlpha = 1;

    RECORD(SplashScene, coverImage, showTime, fadeDuration, targetAlpha)

private:
    void Created() override;
    void Started() override;
};

void DescribeSplashScene(Scenes& scenes);

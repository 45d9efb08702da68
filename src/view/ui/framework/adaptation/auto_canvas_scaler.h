#pragma once

#include "engine/object/component.h"

// Scales its canvas with the width of the screen at 4:3 or narrower, with the height at 16:9 or wider, and with a blend
// of both in between.
class AutoCanvasScaler : public Component {
public:
    static float GetWidthOrHeightValue(float screenRatio);

private:
    void Created() override { CheckUpdate(); }
    void Updated() override { CheckUpdate(); }
    void CheckUpdate();

    float _lastScreenRatio = 0;
};

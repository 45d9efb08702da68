#pragma once

#include "engine/object/component.h"

// Lets its canvas keep its width on a screen of 4:3 or narrower, its height at 16:9 or wider, and a blend between.
class AutoCanvasScaler : public Component {
public:
    static float GetWidthOrHeightValue(float screenRatio);

private:
    void Created() override { CheckUpdate(); }
    void Updated() override { CheckUpdate(); }
    void CheckUpdate();

    float _lastScreenRatio = 0;
};

#pragma once

#include "engine/object/component.h"

// Scales its canvas with the width of a narrow screen, or the height of a wide one.
class AutoCanvasScaler : public Component {
public:
    static float GetWidthOrHeightValue(float screenRatio);

private:
    void Created() override { CheckUpdate(); }
    void Updated() override { CheckUpdate(); }
    void CheckUpdate();

    float _lastScreenRatio = 0;
};

#include "view/ui/framework/adaptation/auto_canvas_scaler.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/canvas.h"

float AutoCanvasScaler::GetWidthOrHeightValue(float screenRatio) {
    constexpr float MinThreshold = 4 / 3.0f, MaxThreshold = 16 / 9.0f;
    return std::clamp((screenRatio - MinThreshold) / (MaxThreshold - MinThreshold), 0.0f, 1.0f);
}

void AutoCanvasScaler::CheckUpdate() {
    const Screen& screen = GetScope().Need<Screen>();
    const float ratio = float(screen.Width()) / float(std::max(screen.Height(), 1));
    if (ratio == _lastScreenRatio) return;
    _lastScreenRatio = ratio;
    GetObject().Get<Canvas>()->SetMatchWidthOrHeight(GetWidthOrHeightValue(ratio));
}

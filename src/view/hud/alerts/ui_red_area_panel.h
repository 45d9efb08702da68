#pragma once

#include <vector>

#include "engine/time/beat.h"
#include "engine/ui/core/image.h"

struct OnBuildingHurtArg;

// Lets a side of the screen flash red if a building beyond it is being hit.
class UIRedAreaPanel : public Component {
public:
    float autoHideDuration = 0.6f, fadeDuration = 0.3f;  // Unscaled seconds.
    float alpha = 0.8f;                                  // The highest opacity of the flash.
    std::vector<Ref<Image>> redSideList;                 // The top, the left, the bottom, the right.

    RECORD(UIRedAreaPanel, autoHideDuration, fadeDuration, alpha, redSideList)

private:
    void Created() override;
    void Updated() override;
    void OnBuildingHurt(const OnBuildingHurtArg& hit);
    void Show(size_t side);

    std::vector<double> _redSideShowedTimeList;
    Beat _updates;
};

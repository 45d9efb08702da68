#pragma once

#include "engine/task/event.h"
#include "online/services/web_view/web_view.h"
#include "view/ui/framework/adaptation/adapt_manager.h"

// Not used by the game yet.
// Gives its object one scale in landscape, and another in portrait.
class ScreenAdaptComponent : public AdaptBehaviour {
public:
    Vector3 scaleOfLandScape = {1, 1, 1}, scaleOfPortrait = {1, 1, 1};
    Event<ScreenOrientation> onOrientationChange;  // Not raised for the first orientation.

    ScreenOrientation Orientation() const { return _orientation; }

    RECORD(ScreenAdaptComponent, scaleOfLandScape, scaleOfPortrait)

private:
    void OnChange() override;

    ScreenOrientation _orientation = ScreenOrientation::LandscapeLeft;
    bool _isAdapted = false;
};

/*
 * Applies the scale for the current orientation at every change.
 */
#include "meta/windows/kit/screen_adapt_component.h"

#include <utility>

#include "engine/object/object.h"

void ScreenAdaptComponent::OnChange() {
    _orientation = IsLandscape() ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
    // The new orientation is already stored, so listeners can read it from Orientation().
    if (std::exchange(_isAdapted, true)) onOrientationChange.Raise(_orientation);
    GetObject().SetLocalScale(IsLandscape() ? scaleOfLandScape : scaleOfPortrait);
}

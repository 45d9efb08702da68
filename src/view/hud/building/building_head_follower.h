#pragma once

#include "view/ui/widgets/followers/ui_scene_follower.h"

// Keeps a head over its building, but beside the lines of those heads that were there before.
class BuildingHeadFollower : public UISceneFollower {
public:
    RECORD_OF_BASE(BuildingHeadFollower, UISceneFollower)

private:
    void Created() override;
    void OnUpdate() override;
    void KeepClearOf(const Rect& line);
};

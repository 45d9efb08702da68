#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// What the heads of a scene keep to, in pixels: scene.Get<RoomForHeads>().
struct RoomForHeads {
    Rect view;  // Where a head stays while its building is on the screen. Empty for anywhere.
    std::vector<Ref<RectTransform>> buttons;  // No head lies over one of them.
};

// Keeps a head over its building, but whole in view, also where a panel covers the building, and beside the lines of
// those heads that were there before.
class BuildingHeadFollower : public UISceneFollower {
public:
    RECORD_OF_BASE(BuildingHeadFollower, UISceneFollower)

private:
    void Created() override;
    void OnUpdate() override;
    bool IsBuildingOnScreen() const;
};

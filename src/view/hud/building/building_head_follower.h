#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// Where the texts over buildings ("heads") may appear, in pixels of the screen: scene.Get<RoomForHeads>().
struct RoomForHeads {
    Rect view;  // The area for the texts over buildings that are on the screen. Empty: no limit.
    std::vector<Ref<RectTransform>> buttons;  // Heads do not cover these.
};

// Places the text over a building where it is in view and does not cover older texts.
class BuildingHeadFollower : public UISceneFollower {
public:
    RECORD_OF_BASE(BuildingHeadFollower, UISceneFollower)

private:
    void Created() override;
    void OnUpdate() override;
    bool IsBuildingOnScreen() const;
};

#pragma once

#include "view/ui/widgets/followers/ui_scene_follower.h"

// A follower that waits at the rim of the screen, in the direction of its point, while that is out of sight.
class SceneFollowerInsideScreen : public UISceneFollower {
public:
    Vector2 safeArea;  // Pixels that it leaves free at the left and right, and at the bottom and top.

    RECORD_OF_BASE(SceneFollowerInsideScreen, UISceneFollower, safeArea)

protected:
    void OnUpdate() override;
};

#pragma once

#include "engine/math/rect.h"
#include "view/hud/placing/building_confirm_buttons.h"
#include "view/hud/placing/building_failed_view.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// The view over a building that is being placed: its buttons, and the reasons why it cannot be placed.
class BuildingConfirmView : public BuildingConfirmButtons {
public:
    Ref<Button> ConfirmButton, CancelBtn;
    Ref<BuildingFailedView> failedView;

    // The part of the screen that other panels leave free, in pixels. The whole screen in a lesson.
    static Rect FreeView(Scope& scene);

    void StayInFreeView();

    RECORD(BuildingConfirmView, ConfirmButton, CancelBtn, failedView)

private:
    void Created() override;
};

// Keeps a BuildingConfirmView in the part of the screen that other panels leave free.
class BuildingConfirmFollower : public UISceneFollower {
public:
    RECORD_OF_BASE(BuildingConfirmFollower, UISceneFollower)

private:
    void OnUpdate() override { GetObject().Get<BuildingConfirmView>()->StayInFreeView(); }
};

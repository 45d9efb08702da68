#pragma once

#include "engine/math/rect.h"
#include "view/hud/placing/building_confirm_buttons.h"
#include "view/hud/placing/building_failed_view.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// Hangs over a building that is being placed, with its buttons and all that speaks against the place. Near the rim of
// the screen it hangs beside the building, so that all of it can be read and pressed.
class BuildingConfirmView : public BuildingConfirmButtons {
public:
    Ref<Button> ConfirmButton, CancelBtn;
    Ref<BuildingFailedView> failedView;

    // What the other panels leave of the screen while a place is chosen, in pixels. A lesson shows none.
    static Rect FreeView(Scope& scene);

    void StayInFreeView();

    RECORD(BuildingConfirmView, ConfirmButton, CancelBtn, failedView)

private:
    void Created() override;
};

// Puts that view there before the heads, which keep clear of its buttons.
class BuildingConfirmFollower : public UISceneFollower {
public:
    RECORD_OF_BASE(BuildingConfirmFollower, UISceneFollower)

private:
    void OnUpdate() override { GetObject().Get<BuildingConfirmView>()->StayInFreeView(); }
};

#pragma once

#include "engine/motion/tween.h"
#include "view/ui/widgets/flying/flying_target_copy.h"

// Stands on the menu's canvas: what the player's account level has gained flies to his card, or to a copy of it in
// front of the screen that covers the card.
class MenuSceneIconFlyControl : public Component {
public:
    Ref<RectTransform> PlayerCard;
    Ref<FlyingTargetCopy> PlayerCardCopy;

    RECORD(MenuSceneIconFlyControl, PlayerCard, PlayerCardCopy)

private:
    void Created() override;
    void OnUserLevelInfoChanged();

    Tween _hiding;
};

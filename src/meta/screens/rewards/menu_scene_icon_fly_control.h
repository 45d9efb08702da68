#pragma once

#include "engine/motion/tween.h"
#include "view/ui/widgets/flying/flying_target_copy.h"

// Lets the account's new experience fly to the player's card in the menu.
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

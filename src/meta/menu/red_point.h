#pragma once

#include "meta/menu/account_display.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/basic/count_badge.h"

// A dot or a number on a button. It shows that something there waits for the player, such as a reward.
class RedPoint : public AccountDisplay {
public:
    std::string of;  // One of the Questions in red_point.cpp, such as "mall".
    Ref<CountBadge> badge;
    Ref<UIAnimator> animator;  // Its flag "Emphasize" is set along with the mark. May be null.

    RECORD(RedPoint, of, badge, animator)

private:
    void Created() override;
    void Show(Scope& player) override;
};

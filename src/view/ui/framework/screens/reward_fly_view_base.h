#pragma once

#include <functional>

#include "online/player/assets/item_data.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct RewardFlyViewShowParam {
    float OffsetStrength = 0;
    ::ItemData ItemData;
    std::function<void()> OnEnd = {}, OnBeforeDie = {}, OnSkip = {};
};

// The interface of the screen "reward_fly_view", which presents one item from the queue of rewards.
class RewardFlyViewBase : public EUIBaseView {
public:
    virtual void Init(RewardFlyViewShowParam reward) = 0;
};

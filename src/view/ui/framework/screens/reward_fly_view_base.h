#pragma once

#include <functional>

#include "online/player/assets/item_data.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct RewardFlyViewShowParam {
    float OffsetStrength = 0;
    ::ItemData ItemData;
    std::function<void()> OnEnd = {}, OnBeforeDie = {}, OnSkip = {};
};

// What the queue of rewards needs of the screen "reward_fly_view", which presents one item.
class RewardFlyViewBase : public EUIBaseView {
public:
    virtual void Init(RewardFlyViewShowParam reward) = 0;
};

#include "meta/screens/rewards/reward_fly_view.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

template <int Item, int Count>
void ShowReward(Object& view) {
    view.Get<RewardFlyView>()->Init({30, {Item, Count}, {}, {}, [] {}});
    view.Get<RewardFlyView>()->OnClick();  // To the end of what moves.
}

}  // namespace

SampleList RewardSamples() {
    return {
        {"reward_fly_view", ShowReward<7, 12>},
        {"reward_fly_view:building", ShowReward<12, 3>},
        {"reward_fly_view:experience", ShowReward<2, 70>},
        {"reward_fly_view:new", ShowReward<5, 35>},
        {"reward_fly_view:top", ShowReward<10, 1>},
        {"reward_fly_view:tower", ShowReward<8, 6>},
        {"reward_fly_view:coins", ShowReward<1, 640>},
        {"reward_fly_view:diamonds", ShowReward<0, 15>},
    };
}

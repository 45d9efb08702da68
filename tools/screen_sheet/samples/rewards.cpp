#include "meta/screens/rewards/reward_fly_view.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

template <int Item, int Count>
void ShowReward(Object& view) {
    view.Get<RewardFlyView>()->Init({30, {Item, Count}, {}, {}, [] {}});
}

}  // namespace

SampleList RewardSamples() {
    return {
        {"reward_fly_view", ShowReward<7, 12>},
        {"reward_fly_view:building", ShowReward<12, 3>},
        {"reward_fly_view:coins", ShowReward<1, 640>},
        {"reward_fly_view:diamonds", ShowReward<0, 15>},
    };
}

#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/rewards/reward_fly_view.h"

void RegisterRewardScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<RewardFlyView>(components, handlers);
}

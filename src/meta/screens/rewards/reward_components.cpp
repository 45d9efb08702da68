#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/rewards/bag_panel.h"
#include "meta/screens/rewards/menu_scene_icon_fly_control.h"
#include "meta/screens/rewards/reward_fly_view.h"

void RegisterRewardScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BagPanel, MenuSceneIconFlyControl, RewardFlyView, RewardFlyViewAnimation>(components, handlers);
}

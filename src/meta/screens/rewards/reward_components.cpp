#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/rewards/bag_panel.h"
#include "meta/screens/rewards/menu_scene_icon_fly_control.h"
#include "meta/screens/rewards/reward_fly_view.h"
#include "meta/screens/rewards/treasure_box_detail_view.h"
#include "meta/screens/rewards/treasure_box_open_result_view.h"
#include "meta/screens/rewards/treasure_box_slot.h"
#include "meta/screens/rewards/treasure_box_ticket.h"

void RegisterRewardScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BagPanel, BoxUpgradeNode, MenuSceneIconFlyControl, RewardFlyView, RewardFlyViewAnimation,
                TabTreasureBoxSlot, TreasureBoxDetailView, TreasureBoxOpenResultView,
                TreasureBoxOpenResultViewAnimation, TreasureBoxSlot, TreasureBoxTicket>(components, handlers);
}

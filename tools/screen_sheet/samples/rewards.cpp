/*
 * Shows single rewards and a well-filled bag. The reward samples call the view directly, while the
 * bag sample adds items to the player's assets.
 */
#include "meta/screens/rewards/reward_fly_view.h"
#include "online/player/assets/game_payment_manager.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// One function serves every kind of item; the table picks item and count, such as 640 of item 1.
template <int Item, int Count>
void ShowReward(Object& view) {
    view.Get<RewardFlyView>()->Init({30, {Item, Count}, {}, {}, [] {}});
    view.Get<RewardFlyView>()->OnClick();  // Skips the animation.
}

// Adds every treasure box in the item table, or nothing if there is no GamePaymentManager.
void FillBag(Object& panel) {
    auto* assets = panel.GetScope().Find<GamePaymentManager>();
    if (!assets) return;
    ItemChange found;
    for (const ItemConfig& item : panel.GetScope().Need<Configurator>().Get<ItemConfig>())
        if (item.type == ItemType::TreasureBox)
            found.AddList.push_back({.ItemId = item.id, .ItemCount = item.id % 7 + 1});
    // All boxes go in as one change.
    assets->UnpackItemChange(found);
}

}  // namespace

SampleList RewardSamples() {
    return {
        {"bag_panel:many", FillBag},
        {"reward_fly_view", ShowReward<7, 12>},
        {"reward_fly_view:building", ShowReward<12, 3>},
        {"reward_fly_view:experience", ShowReward<2, 70>},
        {"reward_fly_view:new", ShowReward<25, 55>},
        {"reward_fly_view:top", ShowReward<10, 1>},
        {"reward_fly_view:tower", ShowReward<8, 6>},
        {"reward_fly_view:coins", ShowReward<1, 640>},
        {"reward_fly_view:diamonds", ShowReward<0, 15>},
    };
}

#include "meta/screens/rewards/treasure_box_detail_view.h"
#include "meta/screens/rewards/treasure_box_open_result_view.h"
#include "online/player/assets/game_payment_manager.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

template <int Slot>
void ShowBoxInSlot(Object& view) {
    const auto* assets = view.GetScope().Find<GamePaymentManager>();
    if (!assets) return;
    for (const TreasureBoxItemData& box : assets->TreasureBoxList())
        if (box.SlotIndex == Slot) view.Get<TreasureBoxDetailView>()->Init(box.Id);
}

TreasureBoxOpenResultView& ShowOpened(Object& view, bool showsListOnly) {
    view.Get<TreasureBoxOpenResultView>()->Init({.rewards = {{1, 420}, {0, 3}, {4, 9}, {11, 6}},
                                                 .startQuality = 0,
                                                 .qualityUpgradeList = {15, 16, 17},
                                                 .itemId = 17},
                                                showsListOnly);
    return *view.Get<TreasureBoxOpenResultView>();
}

void ShowBetterBox(Object& view) {
    auto& box = ShowOpened(view, false);
    for (int tap = 0; tap < 2; ++tap) box.OnClickContinue();
}

void ShowBoxAtOnce(Object& view) {
    view.Get<TreasureBoxOpenResultView>()->Init({.rewards = {{1, 60}, {4, 4}}, .startQuality = 3, .itemId = 18}, false);
}

void OpenBox(Object& view) {
    ShowBoxAtOnce(view);
    view.Get<TreasureBoxOpenResultView>()->OnClickContinue();
}

}  // namespace

SampleList BoxSamples() {
    return {
        {"treasure_box_detail_view", ShowBoxInSlot<0>},
        {"treasure_box_detail_view:ready", ShowBoxInSlot<1>},
        {"treasure_box_detail_view:waiting", ShowBoxInSlot<2>},
        {"treasure_box_open_result_view", ShowBoxAtOnce},
        {"treasure_box_open_result_view:opening", OpenBox},
        {"treasure_box_open_result_view:better", ShowBetterBox},
        {"treasure_box_open_result_view:interrupted", [](Object& view) { ShowOpened(view, true); }},
    };
}

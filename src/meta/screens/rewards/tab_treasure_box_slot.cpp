/*
 * Shows one place on a shelf in one of three states: empty, locked with the time its unlocking
 * takes, or unlocking with a countdown. Init stores the box and has RefreshContent redraw
 * everything, while UpdateTime redraws just what depends on the time left, so it can be called
 * again and again. A tap opens a box that has no time left and otherwise shows its details.
 */
#include "meta/screens/rewards/tab_treasure_box_slot.h"

#include <utility>

#include "engine/text/rich_text.h"
#include "meta/screens/rewards/box_opening.h"
#include "meta/screens/rewards/treasure_box_detail_view.h"
#include "online/player/match_player.h"
#include "online/player/rewards/treasure_boxes.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void TabTreasureBoxSlot::Init(std::optional<TreasureBoxItemData> box) {
    _itemData = std::move(box);
    RefreshContent();
}

void TabTreasureBoxSlot::RefreshContent() {
    const bool isUnlocking = _itemData && _itemData->IsUnlocking();
    // Cleared first because a slot is reused for other boxes. The paths for an empty and a locked
    // slot never reach UpdateTime, so the flag of a previous box that was ready would stay set.
    GetObject().Get<UIAnimator>()->SetFlag("Ready", false);
    EmptyHolder->SetActive(!_itemData);
    UnlockHolder->SetActive(_itemData && !isUnlocking);
    UnlockingHolder->SetActive(isUnlocking);
    if (!_itemData) return;
    const SpriteRef icon = GetScope().Need<PrefabManager>().GetItemIconByItemId(_itemData->ItemId);
    UnlockIconImage->SetSprite(icon);
    UnlockingIconImage->SetSprite(icon);
    if (isUnlocking) return UpdateTime();
    const int left = PlayerScope(GetScope()).Need<TreasureBoxes>().GetUnlockLeftTime(*_itemData);
    UnlockTimeText->SetText(Miscs::ToSpriteName("time") +
                            Miscs::FromSecondToTimeStringMinuteFormat(GetScope().Need<Localization>(), left));
}

void TabTreasureBoxSlot::UpdateTime() {
    if (!_itemData || !_itemData->IsUnlocking()) return;
    const auto& boxes = PlayerScope(GetScope()).Need<TreasureBoxes>();
    const int left = boxes.GetUnlockLeftTime(*_itemData);
    // The time is in whole seconds, so 1 still counts as waiting, while 0 or a negative value
    // means ready.
    const bool isReady = left < 1;
    UnlockingBgImage->SetThemeColor(isReady ? UnlockingComplateColor : UnlockingColor);
    UnlockingCompleteShine->SetActive(isReady);
    UnlockingTimerIcon->SetActive(!isReady);
    GetObject().Get<UIAnimator>()->SetFlag("Ready", isReady);
    if (isReady) {
        CostDiamondCountText->SetText("");
        return UnlockingCountDownText->SetKey("点击开启");
    }
    CostDiamondCountText->SetText(Miscs::ToSpriteName("diamond") + std::to_string(boxes.GetCostDiamond(*_itemData)));
    UnlockingCountDownText->SetText(Miscs::FromSecondToTimeStringMinuteFormat(GetScope().Need<Localization>(), left));
}

void TabTreasureBoxSlot::OnClickTreasureBox() {
    // Listeners hear of taps on an empty slot too, because this comes before the check for a box.
    OnTreasureBoxSlotClicked.Raise();
    if (!_itemData) return;
    if (PlayerScope(GetScope()).Need<TreasureBoxes>().GetUnlockLeftTime(*_itemData) < 1)
        OpenTreasureBox(GetScope(), _itemData->Id, OpenTreasureBoxType::Default);
    else
        GetScope().Need<EUIViewManager>().Show<TreasureBoxDetailView>("treasure_box_detail_view", _itemData->Id);
}

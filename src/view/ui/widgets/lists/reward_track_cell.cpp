/*
 * Shows one level of a reward track: its number, the progress bars and the slots with their items
 * and state. Clicks are connected once, on creation, so the slots must be in place by then, while
 * Init and ShowSlot may be repeated.
 */
#include "view/ui/widgets/lists/reward_track_cell.h"

#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "view/ui/widgets/items/bag_item.h"

void RewardTrackCell::Created() {
    for (size_t slot = 0; slot < slots.size(); ++slot)
        slots[slot].claim->onClick.Listen(*this, [this, slot] { onClaim.Raise(int(slot)); });
}

void RewardTrackCell::Init(int level, float towardsIt) {
    // Level 0 is shown as 1.
    number->SetText(std::to_string(level + 1));
    progress->SetFillAmount(towardsIt);
    onward->SetActive(towardsIt >= 1);
}

void RewardTrackCell::ShowSlot(size_t slot, std::span<const ItemData> items, State state) {
    const Slot& shown = slots.at(slot);
    // Removes the icons of an earlier call, or they would pile up.
    shown.items->DestroyChildren();
    for (const ItemData& item : items)
        GetScope()
            .Need<Templates>()
            .Instantiate("bag_item_icon", *shown.items)
            ->Get<BagItem>()
            ->SetInfo(item, false, true);
    shown.locked->SetActive(state == State::Locked);
    shown.claimable->SetActive(state == State::Claimable);
    shown.claimed->SetActive(state == State::Claimed);
}

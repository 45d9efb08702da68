#pragma once

#include <span>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

// A level on a track of rewards.
class RewardTrackCell : public Component {
public:
    enum class State { Locked, Claimable, Claimed };

    struct Slot {
        Ref<Object> items;  // The items' parent.
        Ref<Button> claim;  // Covers the whole slot.
        Ref<Object> locked, claimable, claimed;
        RECORD(Slot, items, claim, locked, claimable, claimed)
    };

    Ref<Label> number;
    Ref<Image> progress;  // The bar before the number.
    Ref<Object> onward;   // The bar after the number. Only shown once the level is reached.
    std::vector<Slot> slots;

    // Levels count from 0. `towardsIt` is the progress to this level: 0.5 is half way, 1 or more is reached.
    void Init(int level, float towardsIt);
    void ShowSlot(size_t slot, std::span<const ItemData> items, State state);

    Event<int> onClaim;  // The index of the tapped slot. Raised even if its reward is locked or claimed.

    RECORD(RewardTrackCell, number, progress, onward, slots)

private:
    void Created() override;
};

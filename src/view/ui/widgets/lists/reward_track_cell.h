#pragma once

#include <span>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

// A level of a track of rewards: its number on the way, the piece of the bar that leads there, and what each of its
// slots gives. A pass has two, of which one has to be bought.
class RewardTrackCell : public Component {
public:
    enum class State { Locked, Claimable, Claimed };

    struct Slot {
        Ref<Object> items;  // Where they stand.
        Ref<Button> claim;  // All of the slot.
        Ref<Object> locked, claimable, claimed;
        RECORD(Slot, items, claim, locked, claimable, claimed)
    };

    Ref<Label> number;
    Ref<Image> progress;  // Up to the number.
    Ref<Object> onward;   // The rest of the way, for a level that is reached.
    std::vector<Slot> slots;

    // Levels count from 0, and are shown from 1 on. The progress is that towards this level, from 0 to 1.
    void Init(int level, float towardsIt);
    void ShowSlot(size_t slot, std::span<const ItemData> items, State state);

    Event<int> onClaim;  // The slot, whatever its state.

    RECORD(RewardTrackCell, number, progress, onward, slots)

private:
    void Created() override;
};

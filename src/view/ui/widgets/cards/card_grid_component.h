#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/controls/recycling_list.h"
#include "view/ui/widgets/cards/preset_card_item.h"

// The cards of a page in groups. Only the visible cards exist as objects.
class CardGridComponent : public Component {
public:
    struct Group {
        std::string headingKey;  // Not shown if the group has no cards.
        std::vector<UserCardItemData> cards;
    };
    void Show(std::vector<Group> groups);

    // Call this after the player's cards have changed.
    void Refresh();

    // Sorts each group from `fromGroup` on, and scrolls down at least to that group.
    using Comparison = std::function<bool(const UserCardItemData& first, const UserCardItemData& second)>;
    void Sort(const Comparison& comesBefore, size_t fromGroup = 0);

    // Returns the cell of the first card that can be upgraded now, or null. Without `mayScroll`, also returns null if
    // the cell is out of sight.
    Ref<PresetCardItem> FindUpgradableCardItem(bool mayScroll = true);

private:
    void ShowAll();
    const UserCardItemData& CardAt(int index) const;
    float OffsetShowing(const Object& cell) const;
    void GlideTo(float offset);

    std::vector<Group> _groups;
};

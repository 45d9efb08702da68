#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/controls/recycling_list.h"
#include "view/ui/widgets/cards/preset_card_item.h"

// The cards of a page, in groups with headings: a "card_list". However many they are, only those that are seen exist.
class CardGridComponent : public Component {
public:
    struct Group {
        std::string headingKey;  // A group without cards is left out.
        std::vector<UserCardItemData> cards;
    };
    void Show(std::vector<Group> groups);

    // What has changed about the player's cards.
    void Refresh();

    // Within each group from that one on, which comes into sight.
    using Comparison = std::function<bool(const UserCardItemData& first, const UserCardItemData& second)>;
    void Sort(const Comparison& comesBefore, size_t fromGroup = 0);

    // The cell of the first card that can be raised now, which it scrolls into view; null when there is none, or none
    // in sight if it may not scroll.
    Ref<PresetCardItem> FindUpgradableCardItem(bool mayScroll = true);

private:
    void ShowAll();
    const UserCardItemData& CardAt(int index) const;
    float OffsetShowing(const Object& cell) const;
    void GlideTo(float offset);

    std::vector<Group> _groups;
};

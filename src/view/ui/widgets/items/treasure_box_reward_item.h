#pragma once

#include <optional>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

// One reward of a list: its icon, name and count, and a tag for a card of which these are the first copies.
class TreasureBoxRewardItem : public Component {
public:
    Ref<Image> IconImage, OutlineImage;
    Ref<Label> NameText, CountText, TimeText;
    Ref<Object> NewTag;

    // Among offers, the tag is for the cards that he does not have.
    void Init(RewardItemData reward, bool isOffer = false);

    // For a treasure box that waits in a slot: only matches give those.
    void ShowOpeningTime(int itemId);

    // Where a tap doesn't go on to the next page.
    void ExplainAtTap(int itemId);

    // The moment in which it is revealed.
    void OnReward();

    RECORD(TreasureBoxRewardItem, IconImage, OutlineImage, NameText, CountText, TimeText, NewTag)

private:
    std::optional<Color> _plainOutline;  // The template's, for a cell that is used again.
};

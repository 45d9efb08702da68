#pragma once

#include <optional>
#include <string>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

struct ItemConfig;

// One reward of a list: its icon, name and count, and for a treasure box the time that it takes to open.
class TreasureBoxRewardItem : public Component {
public:
    Ref<Image> IconImage, OutlineImage;
    Ref<Label> NameText, CountText, TimeText;

    void Init(RewardItemData reward);

    // The moment in which it is revealed.
    void OnReward();

    RECORD(TreasureBoxRewardItem, IconImage, OutlineImage, NameText, CountText, TimeText)

private:
    std::string NameOf(const ItemConfig& item) const;
    std::string OpeningTimeOf(const ItemConfig& item) const;

    std::optional<Color> _plainOutline;  // The template's, for a cell that is used again.
};

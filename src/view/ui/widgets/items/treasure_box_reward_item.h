#pragma once

#include <optional>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

// One reward of a list, with a tag for a card that is new to the player.
class TreasureBoxRewardItem : public Component {
public:
    Ref<Image> IconImage, OutlineImage;
    Ref<Label> NameText, CountText, TimeText;
    Ref<Object> NewTag;

    // The tag marks cards that are new to the player. `isOffer`: he has not received the reward yet.
    void Init(RewardItemData reward, bool isOffer = false);

    // Also shows how long a treasure box takes to open.
    void ShowOpeningTime(int itemId);

    // Makes a tap on the cell show the item's description. The page behind the cell no longer gets the tap.
    void ExplainAtTap(int itemId);

    // Reveals the reward, with an animation and a sound.
    void OnReward();

    RECORD(TreasureBoxRewardItem, IconImage, OutlineImage, NameText, CountText, TimeText, NewTag)

private:
    std::optional<Color> _plainOutline;  // The template's colour, which a reused cell may need again.
};

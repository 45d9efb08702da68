#pragma once

#include <optional>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

// A place on the shelf of boxes. It may be empty.
class TabTreasureBoxSlot : public Component {
public:
    Ref<Object> EmptyHolder, UnlockHolder, UnlockingHolder, UnlockingCompleteShine, UnlockingTimerIcon;
    Ref<Image> UnlockIconImage, UnlockingIconImage, UnlockingBgImage;
    Ref<Label> UnlockTimeText, UnlockingCountDownText, CostDiamondCountText;
    std::string UnlockingColor, UnlockingComplateColor;  // Names of colours of the theme.

    void Init(std::optional<TreasureBoxItemData> box);
    const std::optional<TreasureBoxItemData>& GetItemData() const { return _itemData; }
    void RefreshContent();
    void UpdateTime();

    void OnClickTreasureBox();
    Event<> OnTreasureBoxSlotClicked;  // Raised before the tap has any effect.

    RECORD(TabTreasureBoxSlot, EmptyHolder, UnlockHolder, UnlockingHolder, UnlockingCompleteShine, UnlockingTimerIcon,
           UnlockIconImage, UnlockingIconImage, UnlockingBgImage, UnlockTimeText, UnlockingCountDownText,
           CostDiamondCountText, UnlockingColor, UnlockingComplateColor)
    HANDLERS(TabTreasureBoxSlot, OnClickTreasureBox)

private:
    std::optional<TreasureBoxItemData> _itemData;
};

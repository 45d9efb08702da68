#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"

class ItemComponent : public Component {
public:
    Ref<::Image> EdgeImg;  // May be null.
    Ref<::Image> Image;
    Ref<Label> CountText;

    // `hideCount` hides the count. A later call without it leaves the count hidden.
    void SetItemData(ItemData itemData, bool hideCount = false);
    const ItemData& GetItemData() const { return _itemData; }

    RECORD(ItemComponent, EdgeImg, Image, CountText)

private:
    ItemData _itemData;
};

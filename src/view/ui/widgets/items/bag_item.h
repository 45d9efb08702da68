#pragma once

#include "view/ui/widgets/items/item_component.h"

// An item in the menu. NewTag marks a card that is new to the player.
class BagItem : public ItemComponent {
public:
    Ref<Label> TimeText;
    Ref<Object> SelectImage, NewTag;

    void SetInfo(ItemData item, bool hideCount = false, bool checkNewTag = false);
    void ShowOpeningTime();  // Shows how long a treasure box takes to open.
    void SetNewTag() { NewTag->SetActive(true); }
    void SetSelected(bool selected) { SelectImage->SetActive(selected); }

    // Reveals the item: by an animation, or at once.
    void PlayBorn();
    void CompleteBorn();

    RECORD_OF_BASE(BagItem, ItemComponent, TimeText, SelectImage, NewTag)
};

#pragma once

#include "view/ui/widgets/items/item_component.h"

// An item as the menu shows it everywhere: also with a tag for a card that the player does not have yet.
class BagItem : public ItemComponent {
public:
    Ref<Label> TimeText;
    Ref<Object> SelectImage, NewTag;

    void SetInfo(ItemData item, bool hideCount = false, bool checkNewTag = false);
    void ShowOpeningTime();  // Of a box that waits: what is given outside a match opens at once.
    void SetNewTag() { NewTag->SetActive(true); }
    void SetSelected(bool selected) { SelectImage->SetActive(selected); }

    // Reveals the item: by an animation, or at once.
    void PlayBorn();
    void CompleteBorn();

    RECORD_OF_BASE(BagItem, ItemComponent, TimeText, SelectImage, NewTag)
};

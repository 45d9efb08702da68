#include "view/ui/widgets/items/bag_item.h"

#include "view/texts/time_texts.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/items/item_texts.h"

void BagItem::SetInfo(ItemData item, bool hideCount, bool checkNewTag) {
    SetItemData(item);
    CountText->GetObject().SetActive(!hideCount);
    TimeText->SetText("");
    NewTag->SetActive(checkNewTag && IsNewCard(GetScope(), item.ItemId));
}

void BagItem::ShowOpeningTime() {
    TimeText->SetText(OpeningTimeOf(GetScope(), GetItemData().ItemId, Miscs::FromSecondToTimeStringFormatSimple));
}

void BagItem::PlayBorn() { GetObject().Get<UIAnimator>()->Play("Born"); }
void BagItem::CompleteBorn() { GetObject().Get<UIAnimator>()->Play("Born", 1); }

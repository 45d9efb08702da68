#include "view/ui/widgets/items/item_component.h"

#include <string>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"

void ItemComponent::SetItemData(ItemData itemData, bool hideCount) {
    _itemData = itemData;
    if (hideCount) CountText->GetObject().SetActive(false);
    CountText->SetText(std::to_string(itemData.ItemCount));
    Image->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(itemData.ItemId));
    const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(itemData.ItemId);
    if (EdgeImg && item) EdgeImg->SetColor(Miscs::GetQualityColor(item->quality));
}

#include "view/ui/widgets/items/tab_box_content_item.h"

#include "view/resources/prefab_manager.h"

void TabBoxContentItem::Init(int itemId, std::string_view name, std::string_view text) {
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(itemId));
    Name->SetText(name);
    Text->SetText(text);
}

#include "meta/screens/endless/endless_reward_detail_view.h"

#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/items/box_contents.h"

void EndlessRewardDetailView::Init(const EndlessRewardConfig& reward) {
    const auto& tables = GetScope().Need<Configurator>();
    const auto* item = tables.Get<ItemConfig>().At(reward.treasure_box_id);
    const auto* box = tables.Get<TreasureBoxConfig>().At(reward.treasure_box_id);
    if (!item || !box) return;
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(item->id));
    ground->SetColor(Miscs::GetQualityColor(item->quality));
    NameText->SetText(GetScope().Need<Localization>().GetItemNameById(item->id));
    AddBoxContents(*BoxContentHolder, *box, true);
}

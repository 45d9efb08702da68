#include "view/ui/widgets/items/box_contents.h"

#include <fmt/format.h>

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "online/player/assets/item_data.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/items/tab_box_content_item.h"

namespace {

void AddContent(Object& holder, int itemId, std::string_view name, std::string_view text) {
    Scope& scope = holder.GetScope();
    scope.Need<Templates>().Instantiate("tab_box_content", holder)->Get<TabBoxContentItem>()->Init(itemId, name, text);
}

void AddMoney(Object& holder, MoneyType money, int min, int max) {
    if (min < 0 || max < 1) return;
    AddContent(holder, int(money), NameOfItem(holder.GetScope(), int(money)), fmt::format("{}~{}", min, max));
}

// Describes the guaranteed cards. guarantee_count_list begins with quality 1, not 0.
std::string SureCards(const Localization& texts, const TreasureBoxConfig& box) {
    std::string cards;
    for (size_t place = 0; place < box.guarantee_count_list.size(); ++place) {
        const int count = box.guarantee_count_list[place];
        if (count > 0)
            cards += Miscs::ToSpriteName(fmt::format("card_quality_{}", place + 1)) + fmt::format("×{}", count);
    }
    return cards.empty() ? "" : texts.Translate("(保底 {0})", {cards});
}

}  // namespace

void AddBoxContents(Object& holder, const TreasureBoxConfig& box, bool withSureCards) {
    AddMoney(holder, MoneyType::Coin, box.coin_min, box.coin_max);
    AddMoney(holder, MoneyType::Diamond, box.diamond_min, box.diamond_max);
    if (box.card_count < 1) return;
    const auto& texts = holder.GetScope().Need<Localization>();
    const std::string sure = withSureCards ? SureCards(texts, box) : "";
    AddContent(holder, CardItemID, texts.Translate("卡牌"), fmt::format("×{}", box.card_count) + sure);
}

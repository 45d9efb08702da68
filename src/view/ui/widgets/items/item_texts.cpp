#include "view/ui/widgets/items/item_texts.h"

#include "engine/text/rich_text.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/text_colors.h"

std::string NameOfItem(Scope& scope, int itemId) {
    const auto& texts = scope.Need<Localization>();
    const std::string card = GetCardName(texts, scope.Need<Configurator>(), itemId);
    return card.empty() ? texts.GetItemNameById(itemId) : card;
}

std::string DescriptionOfItem(Scope& scope, int itemId) {
    const auto& tables = scope.Need<Configurator>();
    const auto& texts = scope.Need<Localization>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(itemId);
    if (!item || !item->IsCard()) return "";
    return item->type == ItemType::SoldierCard ? texts.GetLocalizedStr("soldier_description_" + item->detailed_key)
                                               : texts.GetBuildingIntroByKey(BuildingOfCard(tables, *item));
}

std::string BuildingOfCard(const Configurator& tables, const ItemConfig& card) {
    const BuildingCardConfig* row = GetBuildingCardConfig(tables, card.id);
    return row && !row->building_list.empty() ? row->building_list.front() : card.detailed_key;
}

bool IsNewCard(Scope& scope, int itemId, int copies) {
    const ItemConfig* item = scope.Need<Configurator>().Get<ItemConfig>().At(itemId);
    const auto* assets = PlayerScope(scope).Find<GamePaymentManager>();
    if (!item || !item->IsCard() || !assets) return false;
    const std::optional<UserCardItemData> card = assets->GetUserCardById(itemId);
    if (!card) return true;
    const bool wasRaised = card->Level > 0;  // An upgraded card is not new, even if no earlier copies are left.
    return copies > 0 && card->Exp == copies && !wasRaised && !item->default_item;
}

Color BrightQualityColor(int quality, float brightness) {
    constexpr float White = 0.3f;  // Makes blue and violet legible on the dark.
    const auto [r, g, b, a] = Miscs::GetQualityColor(quality);
    return Lerp({r * brightness, g * brightness, b * brightness, a}, Color(), White);
}

std::string OpeningTimeOf(Scope& scope, int itemId, TimeFormat format) {
    const auto& tables = scope.Need<Configurator>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(itemId);
    const TreasureBoxConfig* box = tables.Get<TreasureBoxConfig>().At(itemId);
    if (!item || item->type != ItemType::TreasureBox || !box) return "";
    const auto& texts = scope.Need<Localization>();
    return Miscs::ToSpriteName("time") + (box->need_time < 1 ? texts.Translate("立即") : format(texts, box->need_time));
}

/*
 * Shows one card in full: header, experience, figures, buffs and model. Init stores a copy of the
 * card, and RefreshAll draws everything from it. Later, a change to the player's cards redraws
 * only the information, while the closing of the upgrade view redraws everything. Both paths go
 * through RefreshInfo, which renews CardData before the other methods read it.
 */
#include "meta/screens/cards/preset_card_detail_view.h"

#include "engine/text/rich_text.h"
#include "meta/screens/cards/card_figures.h"
#include "meta/screens/cards/card_lines.h"
#include "online/backend/game_client_event.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/preview/item_preview.h"

void PresetCardDetailView::OnAwake() {
    UpgradableCardView::OnAwake();
    // Buttons are registered in child order, so that a button's index matches the sibling index of
    // its page.
    for (const Ref<Object>& tab : TagHolder->Children()) _group.RegisterHandle(*tab->Get<Button>());
    _group.OnDockerIndexChanged.Listen(*this, [this](int index) { OnTagChanged(index); });
    if (auto* events = PlayerScope(GetScope()).Find<GameClientEvent>()) {
        events->OnCardChanged.Listen(*this, [this] { RefreshInfo(); });
        events->OnCardUpgradViewClosed.Listen(*this, [this] { RefreshAll(); });
    }
}

void PresetCardDetailView::OnTagChanged(int index) const {
    // For index 1, the page with sibling index 1 is turned on and the others are turned off.
    for (const Ref<Object>& page : TagContentHolder->Children()) page->SetActive(page->SiblingIndex() == index);
}

void PresetCardDetailView::Init(const UserCardItemData& card) {
    CardData = card;
    RefreshAll();
}

void PresetCardDetailView::RefreshAll() {
    // Goes back to the first tab. RefreshInfo alone leaves the player on the current one.
    _group.SetCurrentSelectIndex(0);
    RefreshInfo();
    // The preview is made once. Later refreshes only put another item into it.
    if (!_uiCamCtrl) _uiCamCtrl = UICamaraControllerRenderTexture::Instantiate("model_preview", *UICamHolder);
    ShowItem(*_uiCamCtrl, CardData.ItemId);
}

void PresetCardDetailView::RefreshInfo() {
    // The account's record replaces the stored copy. If the player has no such card, the stored
    // copy stays.
    if (const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>())
        CardData = assets->GetUserCardById(CardData.ItemId).value_or(CardData);
    // Runs after CardData is renewed, and before the check below, so the buttons are refreshed
    // even if the id isn't a card's.
    RefreshButtons();
    const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(CardData.ItemId);
    if (!item || !item->IsCard()) return;
    ShowHeader(*item);
    ShowExp();
    ShowCardFigures(GetCardFigures(GetScope(), CardData), *ItemHolder, *BuffHolder);
}

void PresetCardDetailView::ShowHeader(const ItemConfig& item) {
    const auto& texts = GetScope().Need<Localization>();
    const int level = GetShowingLevel(GetScope().Need<Configurator>(), CardData);
    // A card with a count of zero gets a fixed text in place of its level.
    const std::string levelText = CardData.ItemCount > 0 ? texts.GetLocalizedStr("level_label", {std::to_string(level)})
                                                         : texts.GetLocalizedStr("basic_unlocked");
    // The last case takes in every remaining type. RefreshInfo lets only cards through to here.
    const char* kind = item.type == ItemType::SoldierCard ? "card_type_soldier"
                       : item.type == ItemType::TowerCard ? "card_type_defence_tower"
                                                          : "card_type_building";
    ImageIcon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(item.id));
    TextName->SetText(NameOfItem(GetScope(), item.id) + "  " + Miscs::SetSizePercent(levelText, 75));
    TextRarity->SetText(texts.GetQualityName(int(item.quality)) + " " + texts.GetLocalizedStr(kind));
    TextRarity->SetColor(BrightQualityColor(int(item.quality)));
    TextTag->SetText(TagOf(item));
    TextDesc->SetText(DescriptionOfItem(GetScope(), item.id));
}

std::string PresetCardDetailView::TagOf(const ItemConfig& item) const {
    const auto& tables = GetScope().Need<Configurator>();
    const auto bonds = [this](const auto& unit) {
        const Descriptions descriptions(GetScope());
        return descriptions.GetBondTagNameWithIcon(unit.tag_1) + "  " + descriptions.GetBondTagNameWithIcon(unit.tag_2);
    };
    // Soldiers and towers show two bond tags from their own tables. Other cards show the category
    // of their building, which BuildingOfCard finds.
    if (item.type == ItemType::SoldierCard) return bonds(*tables.Get<SoldierGroupConfig>().Find(item.detailed_key));
    if (item.type == ItemType::TowerCard) return bonds(*tables.Get<DefenceTowerConfig>().Find(item.detailed_key));
    const BuildingConfig& building = *tables.Get<BuildingConfig>().Find(BuildingOfCard(tables, item));
    return GetScope().Need<Localization>().GetBuildingCategoryByKey(building.category_key);
}

void PresetCardDetailView::ShowExp() {
    const int need = GetUpgradeNeedExpAndCoin(GetScope().Need<Configurator>(), CardData).exp;
    // The order of the checks matters: a card that the player lacks gets its tip first, whatever
    // it needs, and a need below 1 means that no further level can be bought with experience. With
    // Exp 30 and a need of 50, 30 gets the colour for "not enough" and 50 is passed plain.
    if (CardData.ItemCount < 1) return TextExp->SetKey("preset_card_detail_view_unlocked_tip");
    if (need < 1) return TextExp->SetKey("card_exp_max", {std::to_string(CardData.Exp)});
    TextExp->SetKey("card_exp_value",
                    {Miscs::SetEnoughColor(CardData.Exp, CardData.Exp >= need), std::to_string(need)});
}

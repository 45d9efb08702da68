/*
 * Fills one card cell from a copy of the card's data and reports taps on it. Init stores the copy
 * and OnInit redraws from it, ending with ShowExp for the progress and the upgrade marks. Since
 * the data is a copy, the cell shows later changes only after another Init, or after ItemData is
 * changed and OnInit called.
 */
#include "view/ui/widgets/cards/preset_card_item.h"

#include <fmt/format.h>

#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/menu_events.h"

void PresetCardItem::Created() {
    ButtonClick->onClick.Listen(*this, [this] { OnClick(); });
}

void PresetCardItem::Init(const UserCardItemData& card) {
    ItemData = card;
    OnInit();
}

void PresetCardItem::OnInit() {
    const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(ItemData.ItemId);
    // An unknown item leaves the cell as it was, including what a previous card put there.
    if (!item) return;
    const Color quality = Miscs::GetQualityColor(item->quality);
    levelBg->SetColor(quality);
    edge->SetColor(quality);
    TextName->SetText(NameOfItem(GetScope(), item->id));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(item->id));

    const bool isOwned = ItemData.ItemCount > 0;
    Icon->SetThemeColor(isOwned ? "white" : "silhouette");
    // Level and progress mean nothing for a card the player does not own, so they give way to the
    // inactive tab.
    for (const Ref<Object>& part : {HolderLevel, Ref(ExpBar->GetObject()), Ref(TextExp->GetObject())})
        part->SetActive(isOwned);
    TabInactive->SetActive(!isOwned);
    TextLevel->SetText(fmt::format("{}", GetShowingLevel(GetScope().Need<Configurator>(), ItemData)));
    ShowExp();
}

void PresetCardItem::ShowExp() {
    const auto& tables = GetScope().Need<Configurator>();
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    // Depends on the player's coins too, so this mark can go out of date without any change to the
    // card.
    const bool canUpgrade = ItemData.ItemCount > 0 && assets && CanUpgrade(tables, ItemData, assets->Coin());
    BgCanLevelUp->SetActive(canUpgrade);
    TabCanLevelUp->SetActive(canUpgrade);

    const int need = GetUpgradeNeedExpAndCoin(tables, ItemData).exp;
    // A need below 1 means there is no further level, so the bar is full and nothing is divided by
    // zero. Otherwise 30 of 120 gives 0.25.
    ExpBar->SetProgress(need < 1 ? 1 : float(ItemData.Exp) / float(need));
    if (need < 1) return TextExp->SetKey("exp_max");
    TextExp->SetText(fmt::format("{}/{}", ItemData.Exp, need));
}

void PresetCardItem::OnClick() {
    if (!EnableClick) return;
    if (OnClickCallback) OnClickCallback(*this);
    MenuBus(GetScope()).Ask<SHOW_CARD>({ItemData, GetObject()});
}

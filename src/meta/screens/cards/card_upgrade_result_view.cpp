/*
 * Fills the view that follows a card upgrade with the card's level, name, quality, model and
 * changed figures, then starts the show animation if there is one. Closing raises an event, which
 * makes an open detail view reload its card.
 */
#include "meta/screens/cards/card_upgrade_result_view.h"

#include "meta/screens/cards/card_lines.h"
#include "online/backend/game_client_event.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/preview/item_preview.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

void CardUpgradeResultView::Show(const UserCardItemData& cardItem, int beforeLevel) {
    const auto& tables = GetScope().Need<Configurator>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(cardItem.ItemId);
    // An unknown item id leaves the widgets as they were and plays no animation.
    if (!item) return;
    LevelText->SetKey("level_label", {std::to_string(GetShowingLevel(tables, cardItem))});
    CardNameText->SetText(NameOfItem(GetScope(), item->id));
    QualityText->SetText(GetScope().Need<Localization>().GetQualityName(int(item->quality)));
    QualityText->SetColor(BrightQualityColor(int(item->quality)));
    CardIcon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(item->id));
    ShowItem(*UICamaraControllerRenderTexture::Instantiate("model_preview", *UICamHolder), item->id);
    // Comes before the animation, so that the rows exist when it starts.
    ShowCardFigures(GetCardChanges(GetScope(), cardItem, beforeLevel), *ItemHolder, *SkillHolder);
    if (uiAnim) uiAnim->PlayShowAnimation();
}

void CardUpgradeResultView::OnClose() {
    if (auto* events = PlayerScope(GetScope()).Find<GameClientEvent>()) events->OnCardUpgradViewClosed.Raise();
    EUIBaseView::OnClose();
}

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "meta/screens/cards/card_upgrade_result_view.h"
#include "meta/screens/cards/preset_card_detail_view.h"
#include "meta/screens/cards/preset_card_select_view.h"
#include "meta/screens/cards/preset_card_upgrade_view_animation.h"
#include "meta/screens/cards/preset_edit_panel.h"
#include "online/backend/server_time_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "screen_sheet/samples/sample_lists.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

constexpr int Gatekeeper = 4, Reaper = 19, ArrowTower = 8, GoodFields = 12, TeaHouse = 34, LanternDancer = 22;

UserCardItemData CardOf(Object& screen, int item) {
    const auto* assets = screen.GetScope().Find<GamePaymentManager>();
    const auto owned = assets ? assets->GetUserCardById(item) : std::nullopt;
    return owned.value_or(UserCardItemData{{.ItemId = item}, 0});
}

void GiveAllCards(Object& page) {
    const auto* time = page.GetScope().Find<ServerTimeManager>();
    const int64_t now = time ? time->GetCurrentTimeStamp() : 0;
    CardChange cards;
    for (const ItemConfig& item : page.GetScope().Need<Configurator>().Get<ItemConfig>()) {
        if (item.IsCard())
            cards.AddList.push_back({.CardId = item.id,
                                     .CardLevel = item.id % 8,
                                     .CardExp = item.id,
                                     .Timestamp = item.id % 8 == 5 ? now : 0});
    }
    if (auto* assets = page.GetScope().Find<GamePaymentManager>()) assets->UnpackCardChange(cards);
    page.Get<PresetEditPanel>()->OnClickHeroTab(1);
}

void ScrollToEnd(Object& page) { page.FindWithin("cards")->Get<ScrollRect>()->SetNormalizedPosition({}); }

template <int Item>
void ShowDetail(Object& view) {
    view.Get<PresetCardDetailView>()->Init(CardOf(view, Item));
}

void ShowStory(Object& view) {
    ShowDetail<Gatekeeper>(view);
    view.FindWithin("TagHolder")->Child(1)->Get<Button>()->onClick.Raise();
}

// Opens the view over the album, because it needs one of the album's cells.
template <int Cell>
void ShowActions(Object& view) {
    Object& page = *view.GetScope().Need<Templates>().Instantiate("preset_edit_panel", *view.Parent());
    page.SetSiblingIndex(view.SiblingIndex());
    const Ref<Object> cell = page.FindWithin("cards")->Get<RecyclingList>()->RowAt(Cell);
    if (cell) view.Get<PresetCardSelectView>()->Init(cell, cell->Get<PresetCardItem>()->ItemData);
}

template <int Item, int Levels>
void ShowNewLevel(Object& view) {
    UserCardItemData card = CardOf(view, Item);
    card.ItemCount = 1;
    card.Level += Levels;
    view.Get<CardUpgradeResultView>()->Show(card, card.Level - Levels);
    view.GetScope().Need<Tweens>().Complete(*view.Get<PresetCardUpgradeViewAnimation>());
}

}  // namespace

SampleList CardsSamples() {
    return {
        {"preset_card_detail_view", ShowDetail<Gatekeeper>},
        {"preset_card_detail_view:about", ShowStory},
        {"preset_card_detail_view:building", ShowDetail<GoodFields>},
        {"preset_card_detail_view:missing", ShowDetail<LanternDancer>},
        {"preset_card_detail_view:rare", ShowDetail<TeaHouse>},
        {"preset_card_detail_view:top", ShowDetail<20>},
        {"preset_card_detail_view:tower", ShowDetail<ArrowTower>},
        {"preset_card_selected_view", ShowActions<0>},
        {"preset_card_selected_view:last", ShowActions<4>},
        {"preset_card_upgrade_view", ShowNewLevel<Reaper, 1>},
        {"preset_card_upgrade_view:building", ShowNewLevel<GoodFields, 1>},
        {"preset_card_upgrade_view:many", ShowNewLevel<ArrowTower, 4>},
        {"preset_edit_panel:all", GiveAllCards},
        {"preset_edit_panel:end", ScrollToEnd},
    };
}

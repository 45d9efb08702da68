/*
 * Shows the shop's pages, its item details and the help buttons. The detail samples take a ware
 * from the configured table through Ware, while the panel samples choose a tab, scroll, or replace
 * the wares with a failure notice.
 */
#include "meta/screens/mall/mall_item_info_view.h"
#include "meta/screens/mall/mall_panel.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/tables/configurator.h"

namespace {

// Dereferences the result of Find, so the key must name a configured ware.
const CommodityConfig& Ware(Object& screen, const char* key) {
    return *screen.GetScope().Need<Configurator>().Get<CommodityConfig>().Find(key);
}

void ShowDiamonds(Object& panel) { panel.Get<MallPanel>()->SetSelectIndex(1); }
void ShowNoAnswer(Object& panel) {
    // Hides the wares first, so the failure notice doesn't stand among them.
    panel.FindWithin("wares")->SetActive(false);
    panel.Get<MallPanel>()->notice->ShowFailure({});
}
void ScrollToWares(Object& panel) { panel.FindWithin("wares")->Get<ScrollRect>()->SetNormalizedPosition({0, 0}); }

void ShowBox(Object& view) { view.Get<MallItemInfoView>()->Init(Ware(view, "treasure_box_1")); }
void ShowCoins(Object& view) { view.Get<MallItemInfoView>()->Init(Ware(view, "coin_pack_2")); }
void ShowFriends(Object& view) { view.Get<CardPackInfoView>()->Init(Ware(view, "hero_pack_lamplighter")); }

void OfferAllHelp(Object& view) {
    // Switches both buttons on by object name, whatever their state in the template.
    for (const char* way : {"QqGroupBtn", "HelpBtn"}) view.FindWithin(way)->SetActive(true);
}

}  // namespace

SampleList MallSamples() {
    return {
        {"card_pack_info_view", ShowFriends},     {"mall_item_info_view", ShowBox},
        {"mall_item_info_view:coins", ShowCoins}, {"mall_panel:always", ScrollToWares},
        {"mall_panel:diamonds", ShowDiamonds},    {"mall_panel:no_answer", ShowNoAnswer},
        {"user_help_view:all", OfferAllHelp},
    };
}

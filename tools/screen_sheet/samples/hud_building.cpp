/*
 * Fills the views that belong to a building: the marks above its head, its price lines, its
 * description and its operation buttons. Samples about a real building use the town hall from
 * HallOf or hang their view over it with HangOverHall, so they need the sample town. The others
 * pass literal amounts.
 */
#include "engine/text/rich_text.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/building/building_model.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/building/building_info_panel.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/building/ui_building_name.h"

namespace {

// Turns on one icon of each kind together, so that their arrangement can be judged at its fullest.
// Following the middle of the town gives the head its place.
void PlanAHouse(Object& screen) {
    auto& head = *screen.Get<BuildingHeadHolder>();
    const std::string made[] = {"population", "food"};
    head.FollowTarget(MiddleOfTown(screen), {});
    head.ShowProductionBuffIcon(Fix(1.25), made, true);
    head.ShowBuffIcon({"population", 2}, true);
    head.ShowHeroBuffIcon({"food", -1}, true);
    head.ShowExpIcon(5);
    head.ShowResIcon({"food", 6}, true);
}

void ShowPrice(Object& screen) {
    screen.Get<BuildingResourceItem>()->UpdateData("wood", "25", BuildingResourceItem::ItemStyle::cost, true);
    // Applied after UpdateData, so the lacking colour has the last word on the price.
    screen.Get<BuildingResourceItem>()->SetTextColor(BuildingResourceItem::TextColorStyle::lacking);
}

void ShowPrices(Object& screen) {
    // Covers different cases in one row: a marked entry, an ordinary cost, a four-digit cost for
    // width, and a positive amount.
    const ResourceKeyPairMark prices[] = {{"food", -1, true}, {"wood", -25}, {"stone", -9999}, {"population", 5}};
    screen.Get<UIBuildingOperationResource>()->ShowData(TextOf(screen, "building_modify_view_upgrade_cost"), prices,
                                                        true);
}

void AskToUpgradeHall(Object& screen) {
    screen.Get<BuildingModifyView>()->Init(BuildingUpgradeContext, {HallOf(screen).index});
}

void DescribeHall(Object& screen) { screen.Get<BuildingInfoPanel>()->InitByBuildingDao(HallOf(screen).index); }

void DescribeHallOfFriend(Object& screen) {
    DescribeHall(screen);
    // Puts the owner's line before the text that DescribeHall has just written, so DescribeHall
    // must run first.
    Label& intro = *screen.Get<BuildingInfoPanel>()->buildingIntroText;
    const auto& texts = screen.GetScope().Need<Localization>();
    intro.SetText(texts.GetLocalizedStr("building_info_panel_owner", {WidestName}) + intro.Text());
}

void OfferOperations(Object& screen) {
    HangOverHall(screen);
    // Switches on every button in the holder, whether or not the hall would offer it, to show the
    // full set.
    for (const Ref<Object>& button : screen.Get<BuildingOperationView>()->holder->Children()) button->SetActive(true);
}

void NameHall(Object& screen) {
    HangOverHall(screen);
    screen.Get<UIBuildingName>()->SetName(TextOf(screen, "building_name_headquarter_1"));
    // The level is drawn as text made of sprites, here three stars in a row.
    screen.Get<UIBuildingName>()->SetLevel(Miscs::Repeat(Miscs::ToSpriteName("level_star"), 3));
    screen.Get<UIBuildingName>()->SetBuildPriority(12);
}

}  // namespace

SampleList BuildingHudSamples() {
    return {
        {"building_head", PlanAHouse},
        {"building_info_panel", DescribeHall},
        {"building_info_panel:friend", DescribeHallOfFriend},
        {"building_issue_icon", HangOverHall},
        {"building_modify_view", AskToUpgradeHall},
        {"building_name", NameHall},
        {"building_operation_resource", ShowPrices},
        {"building_operation_view", OfferOperations},
        {"building_rebuild_view", HangOverHall},
        {"building_resource_item", ShowPrice},
    };
}

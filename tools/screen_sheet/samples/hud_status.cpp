/*
 * Fills the status views of a running match: stock and resource details, clearing and exploring,
 * leader buffs, soldier groups and alarms. Simple samples pass literal amounts to a view. Others
 * take rows from Configurator, or change the hosted match and let the view read it. The alarm and
 * wave samples go through the EventBus, so what they show depends on the listeners of those
 * events.
 */
#include "engine/ui/core/image.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/alerts/ui_red_area_panel.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/hud/status/natural_resource_views.h"
#include "view/hud/stock/resource_widgets.h"
#include "view/hud/stock/ui_resource_introduce.h"
#include "view/hud/stock/ui_resource_modified_view.h"
#include "view/scenes/match_runner.h"

namespace {

void ShowCost(Object& screen) {
    screen.Get<UIResourceModifiedView>()->SetResourcePairDontDestroy({"wood", -25}, MiddleOfTown(screen), {});
}

void DescribeWood(Object& screen) { screen.Get<UIResourceIntroduce>()->SetResourceInfo("wood"); }

void DescribeCuriosities(Object& screen) { screen.Get<UIResourceIntroduce>()->SetResourceInfo("explore_point"); }

// Lowers food production by 200 just while the panel is filled, then adds the 200 back. The net
// change is zero, so the match keeps its production. The two amounts must stay opposite.
void DescribeHunger(Object& screen) {
    auto& stock = screen.GetScope().Need<HostedMatch>().match.Need<ResourceModel>();
    stock.ModifyProductionDic({{"food", -200}});
    screen.Get<UIResourceIntroduce>()->SetResourceInfo("food");
    stock.ModifyProductionDic({{"food", 200}});
}

void OfferClearing(Object& screen) {
    // Turns the position into a tile index, which is what the confirm view expects.
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(MiddleOfTown(screen));
    screen.Get<ResourceRemoveConfirmView>()->Init(tile, {"wood", 3}, {"food", 2});
}

void DescribeTrees(Object& screen) {
    const auto& tables = screen.GetScope().Need<Configurator>();
    // Takes the first row of the table, which therefore must not be empty.
    screen.Get<NaturalResourceIntroView>()->InitByNrResourceConfig(*tables.Get<NrResourceConfig>().begin());
}

// Serves two screens, game_info_leader_buff and tab_leader_buff. Each view is filled only if the
// object has it, so the same function fits both.
void ShowLeaderBuff(Object& screen) {
    if (const auto node = screen.Get<GameInfoLeaderBuffNode>()) node->Init(1);
    if (const auto card = screen.Get<TabLeaderBuffItem>())
        card->Init(*screen.GetScope().Need<Configurator>().Get<LeaderBuffConfig>().At(5));
}

void OfferResources(Object& screen) { screen.Get<UILevelUpResource>()->SetData({{"wood", 30}, {"food", 20}}); }

void OfferExploration(Object& screen) {
    HangOverHall(screen);
    const TileIndex hall = HallOf(screen).index;
    // Offers two neighbouring tiles, the hall's own and the next one along the first axis, with an
    // amount of -12.
    screen.Get<FogSearcherConfirmView>()->Init({{hall, hall + TileIndex{1, 0}}, -12});
}

void HitOnAllSides(Object& screen) {
    // Switches on the objects of all the side images together, without waiting for an attack from
    // any direction.
    for (const Ref<Image>& side : screen.Get<UIRedAreaPanel>()->redSideList) side->GetObject().SetActive(true);
}

void DescribeGroup(Object& screen) {
    const auto& army = RaiseArmy(screen).Need<SoldierModel>();
    // Shows the last group in the local list, so RaiseArmy must leave at least one group there.
    screen.Get<BattleGroupDetailView>()->Init(*army.GetPlayerSoldierGroupList().back());
}

void DescribeGroupWhileTheHallFalls(Object& screen) {
    DescribeGroup(screen);
    // Taken by reference, so the new health is written into the match's own building and not into
    // a copy.
    BuildingDao& hall = *screen.GetScope().Need<HostedMatch>().match.Need<BuildingModel>().GetHeadquarter(LocalPlayer);
    // Multiplies before dividing, so whole-number arithmetic would keep its precision: a maximum
    // of 1000 gives 870.
    hall.health = hall.MaxHealth() * 87 / 100;
    // Sent after the health is lowered, so a listener that looks up the hall by this index finds
    // the reduced value.
    screen.GetScope().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
}

void SendWave(Object& screen) {
    // Names the text by key and raises the prompt as an event, without touching a view on the
    // screen.
    screen.GetScope().Need<EventBus>().Ask<SHOW_ENEMY_PROMPT>({.textKey = "enemy_attacking_alert"});
}

}  // namespace

SampleList StatusSamples() {
    return {
        {"battle_group_detail_view", DescribeGroup},
        {"battle_group_detail_view:alarm", DescribeGroupWhileTheHallFalls},
        {"fog_searcher_confirm_view", OfferExploration},
        {"game_info_leader_buff", ShowLeaderBuff},
        {"hud_red_areas", HitOnAllSides},
        {"hud_serious_promoption_panel:wave", SendWave},
        {"level_up_resource", OfferResources},
        {"nr_resource_intro_view", DescribeTrees},
        {"res_modified_view", ShowCost},
        {"resource_intro", DescribeWood},
        {"resource_intro:curiosities", DescribeCuriosities},
        {"resource_intro:hunger", DescribeHunger},
        {"resource_remove_confirm_view", OfferClearing},
        {"tab_leader_buff", ShowLeaderBuff},
    };
}

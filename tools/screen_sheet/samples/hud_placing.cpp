/*
 * Fills the views used while choosing and placing a building. RowOf supplies building rows for the
 * description panel, and LayWall supplies a wall placeholder for the two wall views. Some samples
 * first change the match, by raising an army or granting a free building, and open the panel only
 * afterwards so that it is filled from the changed state.
 */
#include "engine/object/get_or_add.h"
#include "engine/template/templates.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/building/resource_model.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/building_rows.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"
#include "view/hud/placing/building_confirm_static_view.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/hud/placing/building_intro_panel.h"
#include "view/hud/placing/wall_confirm_view.h"
#include "view/hud/placing/wall_price.h"
#include "view/scenes/match_runner.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

namespace {

// Reads the local player's own tables from the match rather than the general ones. The result of
// Find is dereferenced directly, so the key must name an existing row.
const BuildingConfig& RowOf(Object& screen, std::string_view key) {
    return *screen.GetScope().Need<MatchView>().Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
}

void DescribeFarm(Object& screen) { screen.Get<BuildingIntroPanel>()->Init(RowOf(screen, "farmland_0")); }

void DescribeWall(Object& screen) { screen.Get<BuildingIntroPanel>()->Init(RowOf(screen, "wall_0")); }

void DescribeTower(Object& screen) {
    RaiseArmy(screen);
    screen.Get<BuildingIntroPanel>()->Init(RowOf(screen, "arrow_tower"));
}

void DescribeGrantedShed(Object& screen) {
    // Grants one free storehouse before Init. With the two steps swapped, the panel would be
    // filled before the grant existed.
    screen.GetScope().Need<HostedMatch>().match.Need<ResourceModel>().AddFreeBuilding("storehouse_0", 1);
    screen.Get<BuildingIntroPanel>()->Init(RowOf(screen, "storehouse_0"));
}

void RefusePlace(Object& screen) {
    using enum BuildingFailedError::ReasonType;
    // Gives two placement reasons and a shortage of two resources at once, so the view has to fit
    // them all.
    screen.Get<BuildingConfirmView>()->failedView->SetFailedReason(
        {{TOO_CLOSE, COVERED_CONFLICT}, {{{"wood", 12}, {"stone", 4}}}, ""});
    screen.Get<UISceneFollower>()->HangOver(MiddleOfTown(screen), {});
}

// Adds the view component if the screen's object doesn't carry it yet.
void OfferPlace(Object& screen) { GetOrAddComponent<BuildingConfirmStaticView>(screen); }

// Creates the placeholder under the screen's own object and gives it a tile and a building row,
// which must be done before a wall view receives it.
Ref<WallPlaceHolder> LayWall(Object& screen, std::string_view key) {
    const Ref<WallPlaceHolder> wall =
        screen.GetScope().Need<Templates>().Instantiate("wall_placeholder", screen)->Get<WallPlaceHolder>();
    // Steps seven tiles away from the middle of the town along the second axis: from (20, 20) the
    // wall would start at (20, 13).
    const TileIndex meadow = MapAlgorithms::GetTileIndexByPosition(MiddleOfTown(screen)) + TileIndex{0, -7};
    wall->InitTileAt(meadow, RowOf(screen, key));
    return wall;
}

void SteerWall(Object& screen) {
    if (const auto wall = LayWall(screen, "wall_0")) screen.Get<WallConfirmView>()->Init(*wall);
}

void PriceWall(Object& screen) {
    if (const auto wall = LayWall(screen, "wall_1")) screen.Get<WallPrice>()->Init(*wall);
}

}  // namespace

SampleList PlacingSamples() {
    return {
        {"building_confirm_static_view", OfferPlace},
        {"building_confirm_view", RefusePlace},
        {"building_intro_panel", DescribeFarm},
        {"building_intro_panel:free", DescribeGrantedShed},
        {"building_intro_panel:tower", DescribeTower},
        {"building_intro_panel:wall", DescribeWall},
        {"wall_confirm_view", SteerWall},
        {"wall_price", PriceWall},
    };
}

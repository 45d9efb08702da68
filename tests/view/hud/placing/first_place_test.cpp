/*
 * Checks where a new building is first proposed. Some tests call the search directly with a
 * building and the tile the player looks at; others point the camera, pick the building from the
 * list and read the tile of the placeholder. Each test shapes the meadow of the fixture with
 * fertile patches, fog, walls, neighbours or enemies, so that one reason decides the place.
 * Several first prove that the obstacle matters, because otherwise the final check could pass by
 * chance.
 */
#include "view/hud/placing/first_place.h"

#include <gmock/gmock.h>

#include "sim/data/localization.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_model.h"
#include "sim/match/match_view.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/math/math_util.h"
#include "sim/units/enemies/enemy_model.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/enemy_ways.h"
#include "view/hud/placing/placing_fixture.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace first_place_test {

struct FirstPlace : PlacingFixture {};

TEST_F(FirstPlace, ABuildingBeginsWhereItBringsMost) {
    MapGrid& land = match.Need<MapGrid>();
    // With 3 on this patch and 1 elsewhere, the yield alone singles out one tile.
    const TileIndex fertile = Hall() + TileIndex{7, 2};
    std::ranges::fill(land.productivity.Values(), 1);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fertile, 5)) land.productivity[tile] = 3;
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        // Each round starts from the hall again, so the second mode does not inherit the view or
        // the placeholder of the first.
        Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(Hall()), false);
        Choose("food", "farmland_0");
        Wait(0.6);
        EXPECT_EQ(PlannedTile(), fertile) << mode;
        Tap("btn_square_cancle");
        Wait(0.3);
    }
}

TEST_F(FirstPlace, ABuildingBeginsWhereNoTileBesideBringsMore) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex fertile = Hall() + TileIndex{11, 2};  // Farther away than the search looks at first.
    std::ranges::fill(land.productivity.Values(), 1);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fertile, 5)) land.productivity[tile] = 3;
    EXPECT_EQ(FindFirstPlace(Scene().Need<MatchView>(), Config("farmland_0"), Hall()), fertile);
}

TEST_F(FirstPlace, WhereTheLastOneLeavesLittleTheNextGoesBackTowardsTheHall) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex fertile = Hall() + TileIndex{10, 0};
    std::ranges::fill(land.productivity.Values(), 2);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fertile, 5)) land.productivity[tile] = 4;
    // The view is 16 tiles to one side of the hall and the patch 10 tiles to the other, so the
    // search has to bridge 26 tiles.
    const TileIndex farOff = Hall() - TileIndex{16, 0};
    EXPECT_EQ(FindFirstPlace(Scene().Need<MatchView>(), Config("farmland_0"), farOff), fertile);

    Choose("food", "farmland_0");
    EXPECT_EQ(PlannedTile(), fertile);
    Tap("btn_Confirm");
    Wait(0.3);
    // Confirming would otherwise lead to a placeholder for another building of the kind. Here the
    // player gets a hint in its place.
    EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder()) << "beside it a field brings a third";
    EXPECT_EQ(Hint(), app.Need<Localization>().GetLocalizedStr("building_no_place_nearby"));
}

TEST_F(FirstPlace, ABuildingBeginsWhereNobodyHindersIt) {
    // A ratio below one means that some producer would yield less if the house stood on this tile.
    // The question is hypothetical and builds nothing.
    const auto isHindered = [&](const BuildingConfig& house, TileIndex tile) {
        return std::ranges::any_of(match.Need<ResourceController>().CalculateInfluencesOnIfBuilt(house, tile),
                                   [](const ProductionInfluence& influence) { return influence.ratio < Fix::One; });
    };
    const TileIndex middle = Hall() + TileIndex{9, 0};
    Add("logging_camp_0", {9, 0});
    // Proves that the camp really is hindered by a house three tiles away; without this the later
    // check would say little.
    ASSERT_TRUE(isHindered(Config("house_0"), middle + TileIndex{3, 0}));
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(middle), false);
    Choose("pop", "house_0");
    Wait(0.6);
    EXPECT_FALSE(isHindered(Config("house_0"), PlannedTile()));
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
}

TEST_F(FirstPlace, WhoLooksIntoTheFogBuildsAtHome) {
    // The fog is centred on the point the camera looks at, while the hall, 25 tiles away, stays on
    // unlocked land.
    const TileIndex fog = Hall() + TileIndex{25, 0};
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fog, 21))
        match.Need<MapGrid>().state[tile] = TileState::Hidden;
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(fog), false);
    Choose("pop", "house_0");
    Wait(0.6);
    // The button can be pressed only if the proposed place is valid, so this shows that the search
    // left the fog.
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
}

TEST_F(FirstPlace, AHouseStaysInsideTheWallsThoughItsNeighboursWouldBeOutside) {
    const int wall = 9;
    for (int y = -12; y <= 12; ++y) Add("wall_0", {wall, y});
    // The field lies four tiles beyond the wall and draws the house outwards, while the view rests
    // two tiles inside.
    Add("farmland_0", {13, 0});
    const TileIndex middle = Hall() + TileIndex{7, 0};
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(middle), false);
    Choose("pop", "house_0");
    Wait(0.6);
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
    EXPECT_LT(PlannedTile().x, Hall().x + wall);
}

TEST_F(FirstPlace, ABuildingBeginsOutOfTheEnemiesWay) {
    const auto& town = Scene().Need<MatchView>();
    // Measures the distance to the closest tile of the way, counting a diagonal step as one: from
    // (0, 0) to (2, 3) it is 3. An empty way gives 1000, which reads as far off.
    const auto wayTo = [&](TileIndex place, const std::vector<TileIndex>& way) {
        int nearest = 1000;
        for (const TileIndex tile : way)
            nearest = std::min(nearest, std::max(std::abs(tile.x - place.x), std::abs(tile.y - place.y)));
        return nearest;
    };
    const TileIndex start = Hall() + TileIndex{30, 0};
    // This is a copy taken before any wall stands, so all later distances refer to the original
    // way, even if the enemies' route changes.
    const std::vector<TileIndex> way = match.Need<FlowFields>().GetFlowFieldPathIndex(start);
    // Throws if the way has fewer than 15 tiles, so the start must stay far enough from the hall.
    const TileIndex middle = way.at(14);
    const std::optional<TileIndex> calm = FindFirstPlace(town, Config("house_0"), middle);
    ASSERT_TRUE(calm);
    ASSERT_LE(wayTo(*calm, way), 4) << "else nothing is tested";

    auto& spawner = match.Need<EnemySpawnerSystem>();
    spawner.SpawnEnemyById({.Position = Standing(start), .Idle = true});
    EXPECT_EQ(FindFirstPlace(town, Config("house_0"), middle), calm) << "it sleeps";
    spawner.SpawnEnemyById({.Position = Standing(start)});
    // One waking enemy on the same way is enough to push both kinds of building more than five
    // tiles aside.
    for (const char* building : {"house_0", "farmland_0"}) {
        const std::optional<TileIndex> place = FindFirstPlace(town, Config(building), middle);
        ASSERT_TRUE(place);
        EXPECT_GT(wayTo(*place, way), 5) << building;
    }

    for (int y = -14; y <= 14; ++y) Add("wall_0", {24, y});
    const std::optional<TileIndex> covered = FindFirstPlace(town, Config("house_0"), middle);
    ASSERT_TRUE(covered);
    EXPECT_LE(wayTo(*covered, way), 4) << "a wall holds them up";

    // Sets 11 by 11 enemies, one every four tiles, around the middle. Avoiding them is a
    // preference only: a place must still be found.
    for (int x = -20; x <= 20; x += 4) {
        for (int y = -20; y <= 20; y += 4) spawner.SpawnEnemyById({.Position = Standing(middle + TileIndex{x, y})});
    }
    EXPECT_TRUE(FindFirstPlace(town, Config("house_0"), middle)) << "they are everywhere";
    // Buildings are added by their offset from the hall, hence the subtraction. The field is 16
    // tiles from the middle, so a storehouse beside it would break the limit of 8.
    Add("farmland_0", middle - Hall() + TileIndex{0, 16});
    const std::optional<TileIndex> nearby = FindFirstPlace(town, Config("storehouse_0"), middle);
    ASSERT_TRUE(nearby);
    EXPECT_LE(wayTo(*nearby, {middle}), 8) << "not far away, beside the field, for experience alone";
}

TEST_F(FirstPlace, ABuildingBeginsOutOfTheWayOfAWaveThatIsAboutToSetOut) {
    const auto& town = Scene().Need<MatchView>();
    const MapModel& map = match.Need<MapModel>();
    const EnemyGenerateConfig& wave = *match.Need<EnemyModel>().GetNextEnemyGenerateConfig();
    const int group = map.GetEnemyBornIndexByDayCount(wave.day_list.at(0));
    TileIndex tile = map.GetFirstEnemyBornIndex(wave.day_list.at(0)).value();
    const auto isFar = [&] { return std::max(std::abs(tile.x - Hall().x), std::abs(tile.y - Hall().y)) > 16; };
    // Follows the wave's own flow field from its birthplace until the tile is within 16 tiles of
    // the hall in both directions. The lambda holds the tile by reference and so sees every step.
    while (isFar())
        tile = tile + CollisionDetectHelper::GetDirByDirIndex(match.Need<FlowFields>().GetTargetDirection(tile, group));
    // Has to be asked before the clock is moved: the same tile is free now and counts as
    // threatened 30 before the wave's time.
    EXPECT_FALSE(EnemyWays(town).AreNear(tile));
    match.Need<GameTimer>().SkipToTime(wave.time - 30);
    EXPECT_TRUE(EnemyWays(town).AreNear(tile));
    const std::optional<TileIndex> place = FindFirstPlace(town, Config("house_0"), tile);
    ASSERT_TRUE(place);
    EXPECT_FALSE(EnemyWays(town).AreNear(*place));
}

TEST_F(FirstPlace, AHomeBeginsAtTheHallWhenThePlayerLooksAtWhereAWaveWillComeFrom) {
    const auto& town = Scene().Need<MatchView>();
    const EnemyGenerateConfig& wave = *match.Need<EnemyModel>().GetNextEnemyGenerateConfig();
    const TileIndex exit = match.Need<MapModel>().GetFirstEnemyBornIndex(wave.day_list.at(0)).value();
    match.Need<GameTimer>().SkipToTime(wave.time - 100);
    EXPECT_TRUE(EnemyWays(town).AreNear(exit)) << "a sign hangs there";
    const auto isAtHall = [&](const char* building) {
        const std::optional<TileIndex> place = FindFirstPlace(town, Config(building), exit);
        // Finding no place at all also counts as not being at the hall.
        return place && MathUtil::XYInDistance(*place, Hall(), 8);
    };
    EXPECT_TRUE(isAtHall("house_0"));
    // The field must not follow the house home, although both searches start from the same
    // threatened tile.
    EXPECT_FALSE(isAtHall("farmland_0"));
}

TEST_F(FirstPlace, WhereOnlyTheFogHasGroundForItTheViewShowsWhere) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex hidden = Hall() + TileIndex{14, 9};
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(hidden, 13))
        land.state[tile] = TileState::Hidden;
    // The meadow is plain land elsewhere, so the only aura tile lies under the fog.
    land.terrain[hidden] = TileType::AURA;
    Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("ember_well_0"));
    Wait(1);
    EXPECT_THAT(Hint(), testing::HasSubstr("in the fog"));
    // The hidden tile must now appear within 100 pixels of the screen's centre, so the camera has
    // moved there.
    EXPECT_LT(Distance(PixelOf(hidden), Scene().Get<CameraUtil>().ScreenSize() / 2), 100);
}

}  // namespace first_place_test

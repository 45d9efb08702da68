#include <gtest/gtest.h>

#include "view/map/land_events.h"
#include "view/test_town.h"
#include "view/units/citizens.h"
#include "view/units/labor.h"
#include "view/units/people_events.h"

namespace people_test {

size_t CountCitizens(TestTownScene& town) {
    size_t count = 0;
    for (int model = 0; model < 5; ++model) count += town.Count("citizen_" + std::to_string(model));
    return count;
}

TEST(Citizens, AreAsManyAsThePopulationWants) {
    const std::pair<int, int> Cases[] = {{0, 1}, {10, 3}, {14, 3}, {15, 4}, {145, 30}, {200, 30}};
    for (const auto& [population, citizens] : Cases) EXPECT_EQ(CalculateCitizenCount(population), citizens);
}

TEST(Citizens, StrollByDayAndSleepInside) {
    TestTownScene town;
    for (int x = 6; x < 18; x += 3) town.Add("house_2", {x, 0});
    town.Seconds(10);
    EXPECT_GT(CountCitizens(town), 0);

    const Owner night;
    town.Scene().Need<EventBus>().Listen<GRAB_IS_NIGHT>(night, [](IsNightArg& answer) { answer.Value = true; });
    town.Seconds(90);
    EXPECT_EQ(CountCitizens(town), 0);
}

TEST(Labor, OneOfAKindWorksAtABuildingUntilHeIsSentAway) {
    TestTownScene town;
    const TileIndex house = town.Add("house_0", {6, 0}).index;
    auto& labor = town.Scene().Need<LaborSystem>();
    const std::vector<TileIndex> tiles = {house - TileIndex{1, 1}, house + TileIndex{2, 2}};
    labor.ShowWorkerByIndex(LaborSystem::Builder, house, tiles);
    labor.ShowWorkerByIndex(LaborSystem::Builder, house, tiles);
    town.Seconds(8);
    EXPECT_EQ(town.Count("labor_builder"), 1);

    labor.HideWorkerByIndex(house + TileIndex{1, 0});
    town.Seconds(8);
    EXPECT_EQ(town.Count("labor_builder"), 1) << "nobody works there";
    labor.HideWorkerByIndex(house);
    town.Seconds(8);
    EXPECT_EQ(town.Count("labor_builder"), 0);
}

TEST(Labor, APorterCallsOnHousesWhileHisStorehouseStands) {
    TestTownScene town;
    town.Add("house_0", {0, -5});
    BuildingDao& storehouse = town.Add("storehouse_0", {4, -5});
    size_t most = 0, unseen = 0;
    for (int look = 0; look < 240; ++look) {
        town.Seconds(0.25);
        const size_t seen = town.Count("labor_idle");
        most = std::max(most, seen);
        unseen += seen == 0;
    }
    EXPECT_EQ(most, 1);
    EXPECT_GT(unseen, 2) << "he goes in";

    town.life.Ruin(storehouse);
    for (int look = 0; look < 40; ++look) {
        town.Seconds(0.5);
        ASSERT_EQ(town.Count("labor_idle"), 0);
    }
}

TEST(Labor, SomebodyClearsTheLand) {
    TestTownScene town;
    const auto& grid = town.match.Need<MapGrid>();
    TileIndex tree = town.buildings.GetHeadquarter(Everybody)->index;
    while (grid.terrain.Contains(tree) && grid.terrain[tree] != TileType::TREE) ++tree.x;
    ASSERT_TRUE(grid.terrain.Contains(tree));
    for (const TileIndex tile : {tree, tree - TileIndex{1, 0}})
        town.match.Need<MapController>().UnlockTileByIndex(tile);
    town.controller.RemoveNaturalResource(tree, 0);
    town.Seconds(2);
    EXPECT_EQ(town.Count("labor_builder"), 1);
    town.Seconds(20);
    EXPECT_EQ(town.Count("labor_builder"), 0);
}

}  // namespace people_test

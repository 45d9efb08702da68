#include <gtest/gtest.h>

#include "view/test_town.h"

namespace {

// A storehouse of the first level: two tiles wide, and its scaffold as many layers high.
constexpr size_t FullScaffold = 8;

TEST(Buildings, ASiteGrowsIntoABuilding) {
    TestTownScene town;
    const BuildingDao& house = town.Add("storehouse_0", {6, 0}, false);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("rail_2x"), 1);
    EXPECT_EQ(town.Count("storehouse_0"), 0);

    while (town.controller.GetWorkProgress(house) < Fix::Half) town.Frame();
    town.Seconds(0.1);
    EXPECT_EQ(town.Count("scaffold_1x"), size_t(0.5 * 1.1 * FullScaffold));
    EXPECT_EQ(town.Count("storehouse_0"), 0);

    while (town.controller.GetWorkProgress(house) < Fix(0.95)) town.Frame();
    EXPECT_EQ(town.Count("scaffold_1x"), FullScaffold);
    EXPECT_EQ(town.Count("storehouse_0"), 1) << "it rises out of the full scaffold";

    town.Seconds(3);
    EXPECT_EQ(house.building_state, BuildingStateType::BUILD_FINISHED);
    EXPECT_EQ(town.Count("scaffold_1x") + town.Count("rail_2x"), 0);
    EXPECT_EQ(town.Count("storehouse_0"), 1);
}

TEST(Buildings, ShowWhatTheRecordsSay) {
    TestTownScene town;
    BuildingDao& house = town.Add("house_0", {6, 0});
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_0"), 1);

    town.controller.UpgradeBuilding(house);
    town.Seconds(1);
    EXPECT_EQ(town.Count("house_0"), 1) << "the old level stands until the new one is ready";
    town.life.FinishUpgrade(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_0"), 0);
    EXPECT_EQ(town.Count("house_1"), 1);

    town.life.Ruin(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_1"), 0);
    EXPECT_EQ(town.Count("building_damaged_x2"), 1);
    town.life.Recover(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_1"), 1);
    EXPECT_EQ(town.Count("building_damaged_x2"), 0);

    town.life.Remove(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_1"), 0);
}

TEST(Buildings, WallsJoin) {
    TestTownScene town;
    for (const TileIndex tile : {TileIndex{6, 0}, {7, 0}, {8, 0}, {8, 1}}) town.Add("wall_0", tile);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("wall_0_1"), 2) << "the ends";
    EXPECT_EQ(town.Count("wall_0_2"), 1);
    EXPECT_EQ(town.Count("wall_0_3"), 1);
    town.Add("wall_0", {9, 0});
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("wall_0_4"), 1) << "the corner has become a fork";
}

TEST(Buildings, FieldsLieAroundAFarmWhileItWorks) {
    TestTownScene town;
    BuildingDao& farm = town.Add("farm_0", {0, -8});
    const int width = farm.config->production_config.cover_width;
    town.Seconds(0.2);
    const size_t fields = town.Count("farmland");
    EXPECT_GT(fields, 0);
    EXPECT_LE(fields, size_t(width * width - farm.config->width * farm.config->width));
    town.Add("wall_0", {2, -8});
    EXPECT_EQ(town.Count("farmland"), fields - 1) << "a wall across the field";
    town.life.Ruin(farm);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("farmland"), 0);
}

}  // namespace

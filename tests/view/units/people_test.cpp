#include <gtest/gtest.h>

#include "engine/app/scene_world.h"
#include "view/map/land_events.h"
#include "view/test_town_scene.h"
#include "view/units/citizens.h"
#include "view/units/idle_labor.h"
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

TEST(Citizens, ComeWithAHouseThatIsOnlyPlaced) {
    const auto citizensWith = [](int sites) {
        TestTownScene town;
        town.buildings.Change().MaxWorkerCount = 0;
        town.Add("house_0", {0, -5});
        for (int site = 0; site < sites; ++site) town.Add("house_2", {6 + 3 * site, 0}, false);
        town.Seconds(2);
        size_t walkers = 0;
        Query<Walker>(town.Scene().Need<SceneWorld>().entities).ForEach([&](Walker&) { ++walkers; });
        return walkers;
    };
    EXPECT_GT(citizensWith(3), citizensWith(0));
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

    const TileIndex next = house + TileIndex{0, 1};
    labor.HideWorkerByIndex(house);
    labor.ResetWorkingList(LaborSystem::Builder, house, tiles, next);
    town.Seconds(8);
    EXPECT_EQ(town.Count("labor_builder"), 1) << "he was called back";
    labor.HideWorkerByIndex(next);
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

TEST(Labor, APorterWhoIsStoppedStandsUntilHeIsStarted) {
    TestTownScene town;
    town.Add("house_0", {-6, 4});
    town.Add("house_0", {-6, -5});
    const TileIndex home = town.Add("storehouse_0", {4, -5}).index;
    const Model* figure = &town.app.Need<Models>().Get(IdleLaborSystem::Figure);
    Query<const Walker> walkers(town.Scene().Need<SceneWorld>().entities);
    const auto walksWithin = [&](int frames) {
        bool walks = false;
        for (; frames > 0 && !walks; --frames) {
            town.Frame();
            walkers.ForEach([&](const Walker& walker) { walks |= walker.model == figure && walker.IsWalking(); });
        }
        return walks;
    };
    auto& porters = town.Scene().Need<IdleLaborSystem>();
    ASSERT_TRUE(walksWithin(900));
    porters.OnEnd(home);
    EXPECT_FALSE(walksWithin(450));
    porters.StartRun(home);
    EXPECT_TRUE(walksWithin(900));
}

TEST(Labor, ABuilderClearsTheLandWhereThatTakesLong) {
    for (const auto& [terrain, builders] : {std::pair{TileType::TREE, 0}, {TileType::STONE, 1}}) {
        TestTownScene town;
        auto& land = town.match.Need<MapController>();
        const auto& grid = town.match.Need<MapGrid>();
        std::optional<TileIndex> found;
        ForEachTile(grid.Width(), [&, wanted = terrain](TileIndex tile) {
            const auto isLand = [&](TileIndex offset) {
                return grid.GetTerrainByIndex(tile + offset) == TileType::LAND;
            };
            if (!found && grid.terrain[tile] == wanted && isLand({0, -1}) && isLand({0, -2}) && tile.x > 20 &&
                tile.y > 20)
                found = tile;
        });
        ASSERT_TRUE(found);
        for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(*found, 5)) land.UnlockTileByIndex(tile);
        town.controller.RemoveNaturalResource(*found, 0);
        town.Seconds(0.8);
        const auto bar = [&] { return town.app.Need<Scenes>().Find("natural_resource_remove_bar"); };
        EXPECT_EQ(town.Count("labor_builder"), builders);
        EXPECT_TRUE(bar()) << "how far it is shows everywhere";
        town.Seconds(20);
        EXPECT_EQ(town.Count("labor_builder"), 0);
        EXPECT_FALSE(bar());
    }
}

}  // namespace people_test

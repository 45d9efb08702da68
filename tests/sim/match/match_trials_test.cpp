#include "sim/match/match_trials.h"

#include <gtest/gtest.h>

#include "sim/building/small_town.h"

namespace match_trials_test {

TEST(MatchTrials, ChangeWhatGrowsOnFreeLand) {
    SmallTown town;
    const auto& land = town.Need<MapGrid>();
    const TileIndex tile = town.Tile({10, 0});
    EXPECT_TRUE(MatchTrials::AddResource(town, tile, TileType::TREE));
    EXPECT_EQ(land.terrain[tile], TileType::TREE);
    EXPECT_FALSE(MatchTrials::AddResource(town, tile, TileType::STONE));
    EXPECT_EQ(land.terrain[tile], TileType::TREE);
    for (const TileIndex taken : {town.Tile({0, 0}), {-1, 5}, {5, land.Width()}})
        EXPECT_FALSE(MatchTrials::AddResource(town, taken, TileType::TREE));
}

TEST(MatchTrials, LeaveToAWorkerWhatHeIsToClear) {
    SmallTownTables tables;
    tables.Set<NrResourceConfig>(
        {{.key = "rock", .remove_obtain_res = "wood", .remove_time = 1, .terrain = TileType::STONE_RES}});
    SmallTown town(tables);
    const TileIndex rock = town.Tile({5, 5});
    town.Need<MapGrid>().terrain[rock] = TileType::STONE_RES;
    town.Order(RemoveNaturalResource{.index = rock});
    EXPECT_FALSE(MatchTrials::RemoveResource(town, rock));
    town.Run(20);
    EXPECT_EQ(town.Need<MapGrid>().terrain[rock], TileType::LAND);
}

TEST(MatchTrials, LeaveAMatchWithOthersAlone) {
    SmallTown town({}, {.mode = GameMode::Cooperation});
    const TileIndex tile = town.Tile({10, 0});
    EXPECT_FALSE(MatchTrials::AddResource(town, tile, TileType::TREE));
    EXPECT_EQ(town.Need<MapGrid>().terrain[tile], TileType::LAND);
}

}  // namespace match_trials_test

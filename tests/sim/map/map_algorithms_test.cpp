/*
 * Pins down the helpers that turn places into tiles and list the tiles in and around buildings.
 * Several expectations compare whole lists, because the order of the tiles is part of the result,
 * not just the set.
 */
#include "sim/map/map_algorithms.h"

#include <gmock/gmock.h>

#include <limits>

namespace map_algorithms_test {

using namespace MapAlgorithms;
using testing::ElementsAre;
using Tiles = std::vector<TileIndex>;

TEST(MapAlgorithms, FindTheTileOfAPlace) {
    // Halves round to the even neighbor: 2.5 becomes 2, but 3.5 becomes 4.
    EXPECT_EQ(GetTileIndexByPosition({2.5f, 0, 3.5f}), (TileIndex{2, 4}));
    EXPECT_EQ(GetTileIndexByPosition({-0.5f, 0, 0.49f}), (TileIndex{0, 0}));
    // Values that do not fit into an int, infinity included, must give this fixed result, as
    // converting them directly is undefined in C++.
    EXPECT_EQ(GetTileIndexByPosition({std::numeric_limits<float>::infinity(), 0, 3e9f}),
              (TileIndex{INT32_MIN, INT32_MIN}));
    // The two overloads round differently. This one takes 2.5 to 3, while the one for Vector3d
    // rounds down, even below zero: 2.99 becomes 2 and -0.01 becomes -1.
    EXPECT_EQ(GetEnemyIndexByPosition(Vector2d(Fix(2.5), Fix(3.5))), (TileIndex{3, 4}));
    EXPECT_EQ(GetEnemyIndexByPosition(Vector3d(Fix(2.99), 1, Fix(-0.01))), (TileIndex{2, -1}));
    EXPECT_EQ(GetTileIdByIndex({17, 42}), 42017);
    EXPECT_EQ(GetTileIndexById(42017), (TileIndex{17, 42}));
}

TEST(MapAlgorithms, ListTheTilesOfABuildingInTheirOrder) {
    EXPECT_THAT(GetItemCoveredIndexByIndex({10, 10}, 1), ElementsAre(TileIndex{10, 10}));
    // An even width reaches one tile further to the positive side, and the building's own index
    // comes last.
    EXPECT_EQ(GetItemCoveredIndexByIndex({10, 10}, 2), (Tiles{{10, 11}, {11, 10}, {11, 11}, {10, 10}}));
    EXPECT_EQ(
        GetNeighborIndexByIndex({0, 0}, false, 2),
        (Tiles{
            {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {2, 0}, {-2, 0}, {0, 2}, {0, -2}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}}));
    for (int width = 1; width <= 5; ++width) {
        const Tiles covered = GetItemCoveredIndexByIndex({10, 10}, width);
        const Tiles outline = GetOutlineIndexesByIndex({10, 10}, width);
        EXPECT_EQ(covered.size(), size_t(width * width));
        // The outline is a ring with its corners: (width + 2)² - width² = 4 * width + 4.
        EXPECT_EQ(outline.size(), size_t(4 * width + 4));
        EXPECT_EQ(covered.back(), (TileIndex{10, 10}));
        for (const TileIndex tile : covered) EXPECT_TRUE(IsTileInArea(tile, {10, 10}, width));
        for (const TileIndex tile : outline) {
            EXPECT_FALSE(IsTileInArea(tile, {10, 10}, width));
            EXPECT_TRUE(IsTileInArea(tile, {10, 10}, width + 2));
        }
    }
}

TEST(MapAlgorithms, TellWhetherBuildingsStandSideBySide) {
    // Buildings of the same type are neighbors when they touch along an edge, those of different
    // types when one tile lies between them. The side ignores the type and needs contact: 0 is +y,
    // 1 is +x, 2 is -y, 3 is -x, and -1 is none. A diagonal contact still has a side.
    const struct {
        TileIndex second;
        int width0, width1;
        bool sameType, neighbors;
        int side;
    } cases[] = {
        {{2, 0}, 2, 2, true, true, 1},  {{2, 0}, 2, 2, false, false, 1}, {{3, 0}, 2, 2, false, true, -1},
        {{2, 2}, 2, 2, true, false, 1}, {{0, -3}, 3, 3, true, true, 2},  {{-2, 0}, 2, 3, true, true, 3},
        {{0, 3}, 2, 3, true, true, 0},  {{0, 4}, 3, 3, true, false, -1},
    };
    for (const auto& [second, width0, width1, sameType, neighbors, side] : cases) {
        EXPECT_EQ(IsTwoBuildingNeighbor({0, 0}, second, width0, width1, sameType), neighbors) << second.x << second.y;
        EXPECT_EQ(GetNeighborBuildingDirIndex({0, 0}, second, width0, width1), side) << second.x << second.y;
    }
}

TEST(MapAlgorithms, LeaveOutTheMargin) {
    // The allowed x lies strictly between 2 + 1 = 3 and 40 - 3 = 37.
    EXPECT_FALSE(IsInsideMap({3, 10}, 40, 2, 1));
    EXPECT_TRUE(IsInsideMap({4, 10}, 40, 2, 1));
    EXPECT_TRUE(IsInsideMap({36, 10}, 40, 2, 1));
    EXPECT_FALSE(IsInsideMap({37, 10}, 40, 2, 1));
}

TEST(MapAlgorithms, OutlinesAnyArea) {
    const std::vector<TileIndex> area = {{0, 0}, {1, 0}};
    EXPECT_EQ(MapAlgorithms::GetOutlineByArea(area, false),
              (std::vector<TileIndex>{{-1, 0}, {0, 1}, {0, -1}, {2, 0}, {1, 1}, {1, -1}}));
    // The corners add 4 tiles to the 6 above: a block of 4 by 3 without the 2 tiles of the area.
    EXPECT_EQ(MapAlgorithms::GetOutlineByArea(area, true).size(), 10u);
}

}  // namespace map_algorithms_test

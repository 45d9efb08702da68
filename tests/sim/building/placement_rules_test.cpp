#include "sim/building/placement_rules.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"

namespace placement_rules_test {

using Tables = SmallTownTables;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

struct PlacementRulesTest : testing::Test {
    explicit PlacementRulesTest(const Tables& tables = {}) : town(tables) {}

    bool CanBuild(int id, TileIndex offset, int64_t player = 0) {
        return rules.CanBuildingBuildAt(town.Tile(offset), town.Config(id), player);
    }

    SmallTown town;
    const PlacementRules& rules = town.Get<PlacementRules>();
};

TEST_F(PlacementRulesTest, BuildingsOfOneTypeTouchAndOthersKeepALane) {
    town.Put(Tables::House, {10, 10});  // Two tiles wide.
    for (const auto& [x, canBuild] : {std::pair(8, true), {9, false}, {10, false}, {12, false}, {13, true}}) {
        EXPECT_EQ(rules.IsTileCanBuild(town.Tile({x, 10}), BuildingTypeType::FARM), canBuild) << x;
    }
    EXPECT_TRUE(CanBuild(Tables::House, {12, 10}));
    EXPECT_TRUE(CanBuild(Tables::Farm, {14, 10}));
    EXPECT_FALSE(CanBuild(Tables::Farm, {13, 10}));
    EXPECT_TRUE(CanBuild(Tables::Wall, {12, 10}));
    town.Put(Tables::Wall, {12, 10});
    EXPECT_TRUE(CanBuild(Tables::Farm, {14, 14}));

    PlacementConflicts conflicts;
    EXPECT_FALSE(rules.IsTileCanBuild(town.Tile({9, 10}), BuildingTypeType::FARM, &conflicts));
    EXPECT_FALSE(rules.IsTileCanBuild(town.Tile({10, 10}), BuildingTypeType::FARM, &conflicts));
    EXPECT_THAT(conflicts.reasons, ElementsAre(BuildingFailedError::TOO_CLOSE, BuildingFailedError::TILE_CONFLICT));
    EXPECT_THAT(conflicts.closeBuildings, ElementsAre(town.Tile({10, 10})));
}

TEST_F(PlacementRulesTest, TheLandHasToBeUnlockedAndInside) {
    town.Need<MapGrid>().state[town.Tile({6, 6})] = TileState::Hidden;
    EXPECT_FALSE(CanBuild(Tables::House, {5, 5}));
    EXPECT_TRUE(CanBuild(Tables::House, {7, 6}));
    EXPECT_FALSE(rules.CanBuildingBuildAt({0, 0}, town.Config(Tables::House), 0));
    for (const TileIndex outside : {TileIndex{-7, 100'000}, {-1, 5}, {5, town.Need<MapGrid>().Width()}, {INT_MIN, 0}}) {
        EXPECT_FALSE(rules.CanBuildingBuildAt(outside, town.Config(Tables::House), 0));
        EXPECT_FALSE(rules.FindNearestPlace(town.Config(Tables::House), outside));
    }
}

struct EntranceTest : PlacementRulesTest {
    static Tables WithEntrances() {
        Tables tables;
        tables.buildings[Tables::House].need_entrance = true;
        return tables;
    }
    EntranceTest() : PlacementRulesTest(WithEntrances()) {}
};

TEST_F(EntranceTest, NeighboursLeaveOneSideFree) {
    for (const TileIndex offset : {TileIndex{8, 8}, {6, 8}, {8, 10}}) town.Put(Tables::House, offset);
    EXPECT_TRUE(CanBuild(Tables::House, {10, 8}));
    town.Put(Tables::House, {10, 8});
    EXPECT_FALSE(CanBuild(Tables::House, {8, 6}));
    EXPECT_FALSE(CanBuild(Tables::House, {9, 6})) << "it touches the one in the middle, too";
    EXPECT_TRUE(CanBuild(Tables::House, {11, 6}));
}

TEST_F(EntranceTest, TheReportShowsWhichSideIsInTheWay) {
    for (const TileIndex offset : {TileIndex{8, 8}, {6, 8}, {8, 10}, {8, 6}}) town.Put(Tables::House, offset);
    PlacementReport report = rules.Examine(town.Tile({10, 8}), town.Config(Tables::House));
    EXPECT_THAT(report.conflicts.reasons, ElementsAre(BuildingFailedError::BLOCK_OTHER_BUILDING));
    EXPECT_THAT(report.conflicts.closeBuildings, ElementsAre(town.Tile({8, 8})));
    EXPECT_THAT(report.blockedTiles, UnorderedElementsAre(town.Tile({10, 8}), town.Tile({10, 9})));

    for (const TileIndex offset : {TileIndex{12, 8}, {10, 10}, {10, 6}}) town.Put(Tables::House, offset);
    report = rules.Examine(town.Tile({10, 8}), town.Config(Tables::House));
    EXPECT_EQ(report.conflicts.closeBuildings.Count(), 4u) << "it would be shut in itself";
}

struct CatchTest : PlacementRulesTest {
    static Tables WithCatchers() {
        Tables tables;
        tables.buildings[Tables::Farm].production_config.nr_catch = "productivity";
        tables.buildings[Tables::Farm].production_config.cover_width = 5;
        tables.buildings[Tables::Well].production_config.nr_catch = "spring";
        tables.buildings[Tables::Well].production_config.cover_width = 4;
        tables.Set<NrResourceConfig>({{.key = "spring", .terrain = TileType::AURA}});
        return tables;
    }
    CatchTest() : PlacementRulesTest(WithCatchers()) {
        std::ranges::fill(town.Need<MapGrid>().productivity.Values(), 1);
    }
};

TEST_F(CatchTest, FarmsNeedSoilOfTheirOwn) {
    EXPECT_FALSE(CanBuild(Tables::Farm, {8, 8})) << "poor soil";
    town.Need<MapGrid>().productivity[town.Tile({10, 10})] = 2;
    EXPECT_TRUE(CanBuild(Tables::Farm, {8, 8}));
    town.Put(Tables::Farm, {8, 8}).player_id = 7;
    town.Need<MapGrid>().productivity[town.Tile({13, 8})] = 2;
    EXPECT_FALSE(CanBuild(Tables::Farm, {12, 8}, 7));
    EXPECT_TRUE(CanBuild(Tables::Farm, {12, 8}, 8)) << "another player may share it";
    EXPECT_TRUE(CanBuild(Tables::Farm, {13, 8}, 7));
}

TEST_F(CatchTest, OnlyWhatIsCaughtMustBeFree) {
    auto& terrain = town.Need<MapGrid>().terrain;
    terrain[town.Tile({7, 9})] = TileType::AURA;
    town.Put(Tables::Well, {8, 10});
    EXPECT_FALSE(CanBuild(Tables::Well, {7, 7})) << "the other well has that spring";
    EXPECT_FALSE(CanBuild(Tables::Well, {11, 10})) << "there is none";
    terrain[town.Tile({13, 9})] = TileType::AURA;
    EXPECT_TRUE(CanBuild(Tables::Well, {11, 10})) << "the covers overlap, but not over a spring";
}

TEST_F(CatchTest, TheReportTellsWhatAPlaceGives) {
    const auto examine = [&](int id, TileIndex offset) { return rules.Examine(town.Tile(offset), town.Config(id)); };
    EXPECT_THAT(examine(Tables::Farm, {8, 8}).conflicts.reasons, ElementsAre(BuildingFailedError::NO_PRODUCTIVITY));
    for (const TileIndex rich : {TileIndex{10, 10}, {11, 10}}) town.Need<MapGrid>().productivity[town.Tile(rich)] = 3;
    EXPECT_TRUE(examine(Tables::Farm, {8, 8}).CanBuild());
    town.Put(Tables::Farm, {8, 8});
    const PlacementReport beside = examine(Tables::Farm, {12, 8});
    EXPECT_THAT(beside.conflicts.reasons, ElementsAre(BuildingFailedError::COVERED_CONFLICT));
    const auto at = [&](TileIndex offset) {
        return *std::ranges::find(beside.covered, town.Tile(offset), &PlacementReport::CoveredTile::index);
    };
    EXPECT_TRUE(at({10, 10}).taken);
    EXPECT_TRUE(!at({11, 10}).taken && at({11, 10}).caught == 2);
    EXPECT_THAT(examine(Tables::Well, {4, 4}).conflicts.reasons, ElementsAre(BuildingFailedError::NO_NR));
}

TEST_F(PlacementRulesTest, OffersNoNextPlaceThatIsFarOff) {
    const auto next = [&] {
        return rules.FindNextPlace(town.Config(Tables::House), town.Tile({10, 10}), TileIndex{0, 1});
    };
    EXPECT_EQ(next(), town.Tile({10, 12}));
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(town.Tile({10, 10}), 15))
        town.Need<MapGrid>().terrain[tile] = TileType::WATER;
    EXPECT_TRUE(rules.FindNearestPlace(town.Config(Tables::House), town.Tile({10, 10})));
    EXPECT_FALSE(next());
}

TEST_F(PlacementRulesTest, RecommendsTheNextPlace) {
    Tables tables;
    using enum RecommendPolicyType;
    tables.Set<BuildingPosRecommendConfig>({{0}, {1}, {.id = 2, .recommend_policy = SEARCH}, {3}, {4, COMBINE}});
    SmallTown other(tables);
    PlacementRules& next = other.Get<PlacementRules>();
    const auto recommend = [&](int id, TileIndex last, std::optional<TileIndex> way) {
        return next.RecommendBuildingIndex(other.Config(id), other.Tile(last), way) - other.Tile({0, 0});
    };
    EXPECT_EQ(recommend(Tables::Wall, {5, 5}, TileIndex{0, -1}), (TileIndex{5, 4})) << "by its offset, untested";
    EXPECT_EQ(recommend(Tables::House, {5, 5}, TileIndex{0, -1}), (TileIndex{5, 7})) << "the nearest, upwards first";
    EXPECT_EQ(recommend(Tables::Farm, {5, 5}, TileIndex{0, -1}), (TileIndex{5, 2}));
    other.Put(Tables::House, {5, 2});
    EXPECT_EQ(recommend(Tables::Farm, {5, 6}, TileIndex{0, -1}), (TileIndex{5, 9}));
    std::ranges::fill(other.Need<MapGrid>().state.Values(), TileState::Hidden);
    EXPECT_EQ(recommend(Tables::House, {5, 5}, TileIndex{0, 1}), (TileIndex{7, 5})) << "nowhere: beside it";
    EXPECT_FALSE(next.FindNextPlace(other.Config(Tables::House), other.Tile({5, 5}), TileIndex{0, 1}));
}

}  // namespace placement_rules_test

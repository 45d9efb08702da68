/*
 * Tests how players uncover hidden ground and what they find there. Exploration makes an offer
 * with tiles and a cost, Explore() sends it as an order, and the tiles open after the match has
 * run for a while. The events on the tiles then bring resources or enemies. The tests hide parts
 * of a small map by hand first, and use event tables of their own so that the outcome is known.
 */
#include "sim/match/exploration.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/ecs/query.h"
#include "sim/building/small_town.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/match/test_room.h"

namespace exploration_test {

using testing::ElementsAre;

struct ExplorationTest : testing::Test {
    static SmallTownTables WithEvents(std::vector<ExploreEventConfig> events) {
        SmallTownTables tables;
        tables.Set(std::move(events));
        return tables;
    }

    // Hides the tiles with discoveries again, and returns them.
    static std::vector<TileIndex> HideEvents(SmallTown& town) {
        // Tiles are collected first and hidden afterwards, so CanUnlock() is asked about an
        // unchanged map during the whole scan.
        std::vector<TileIndex> tiles;
        auto& grid = town.Need<MapGrid>();
        ForEachTile(grid.Width(), [&](TileIndex tile) {
            if (town.Need<MapModel>().IsTileHaveExploreEvent(tile) && grid.CanUnlock(tile)) tiles.push_back(tile);
        });
        for (const TileIndex tile : tiles) grid.state[tile] = TileState::Hidden;
        return tiles;
    }
};

TEST_F(ExplorationTest, OpensTheGroundBehindTheRimOfTheFog) {
    SmallTown town;
    auto& grid = town.Need<MapGrid>();
    const int rim = town.Tile({6, 0}).x;
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        // Everything from the rim eastwards is fog, and the pond lies one tile behind the rim.
        if (tile.x >= rim) grid.state[tile] = TileState::Hidden;
    });
    const TileIndex pond = town.Tile({7, 0});
    grid.terrain[pond] = TileType::WATER;
    // Soldiers cannot walk over the pond, but it must be uncovered like the ground around it.
    grid.weights[size_t(NavMap::Soldier)][pond] = BlockedWeight;

    auto& exploration = town.Need<Exploration>();
    // The chosen tile lies deep in the fog, yet the offer has to begin at the rim.
    const auto offer = exploration.GetOffer(town.Tile({12, 2}));
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->points.front().x, rim);
    // Costs are negative, as they are changes to the stock. The town has 50 ink, so 30 are left
    // below.
    EXPECT_EQ(offer->cost, -20) << "for a hundred tiles of ground";
    EXPECT_THAT(offer->points, testing::Contains(pond));
    EXPECT_TRUE(exploration.Explore(*offer));
    town.Run(1);
    EXPECT_EQ(town.Left("ink"), 30);
    // One tick after the order the tile is only marked to open; the ticks below let it finish.
    EXPECT_TRUE(grid.IsTileWillUnlock(pond));
    town.Run(60);
    EXPECT_TRUE(grid.IsTileUnlocked(pond));

    // Takes the last 30 ink. An offer is still made without ink, but exploring it must fail.
    town.stock.OnMakeResourceModification({{"ink", -30}});
    EXPECT_FALSE(exploration.Explore(exploration.GetOffer(town.Tile({20, 0})).value()));
}

TEST_F(ExplorationTest, InkForWhatAFriendExploresFirstIsFreeAtOnce) {
    TestRoom room(GameMode::Cooperation, 2, SmallTownTables().Finish());
    // Both players prepare the same fog and order the same ground before the room runs, so neither
    // knows of the other's order yet.
    for (const int player : {1, 2}) {
        Match& match = room.Of(player);
        auto& grid = match.Need<MapGrid>();
        const TileIndex center = match.Need<MapController>().GetMapCenter();
        ForEachTile(grid.Width(), [&](TileIndex tile) {
            grid.state[tile] = tile.x < center.x + 6 ? TileState::Unlocked : TileState::Hidden;
        });
        match.Start();
        match.Need<ResourceModel>().OnMakeResourceModification({{"ink", -20}});
        auto& exploration = match.Need<Exploration>();
        const auto offer = exploration.GetOffer(center + TileIndex{12, 2});
        ASSERT_TRUE(offer);
        EXPECT_TRUE(exploration.Explore(*offer));
        // The first order has not run, but its 20 ink are already set aside. Only 10 are free, too
        // few for a second one.
        EXPECT_FALSE(exploration.Explore(*offer)) << "of 30 ink 20 are promised";
    }
    room.Run();
    // The first player pays: 30 - 20 = 10. The ground is then already taken, so the second player
    // has the full 30 again.
    EXPECT_EQ(room.Of(1).Need<SentOrders>().GetLeft("ink"), 10);
    EXPECT_EQ(room.Of(2).Need<SentOrders>().GetLeft("ink"), 30);
}

TEST_F(ExplorationTest, FindsARewardOnAFreeMap) {
    for (const GameMapType map : {GameMapType::FreeMap, GameMapType::StoryMap}) {
        // The upper end of the amount is exclusive, so 5 to 6 always gives 5. The enemy event has
        // by far the greater weight, so the reward shows that it was left out of the draw.
        SmallTown town(
            WithEvents({{.type = ExploreEventType::ResReward, .param1 = "wood", .param2 = "5", .param3 = "6"},
                        {.id = 1, .type = ExploreEventType::Enemy, .weight = 1000}}),
            {.mapType = map});
        town.Order(UnlockTileList{.key = "default", .indexList = HideEvents(town)});
        EXPECT_EQ(town.Left("wood"), map == GameMapType::FreeMap ? 105 : 100) << "no enemies in the first minutes";
    }
}

TEST_F(ExplorationTest, EveryAmountOfARewardCanCome) {
    SmallTown town(WithEvents({{.type = ExploreEventType::ResReward, .param1 = "wood", .param2 = "1", .param3 = "7"},
                               {.id = 1, .type = ExploreEventType::OuterReward, .weight = 11}}));
    ExplorationArg exploration = {.tiles = {HideEvents(town).at(0)}};
    std::set<int> amounts;
    // The clock moves on by a quarter of a second each round, which gives the draw 2000 different
    // moments.
    for (int moment = 0; moment < 2000; ++moment) {
        town.Need<GameTimer>().SkipToTime(Fix(moment) / 4);
        // Empties the stock, so that what is left after the event is exactly the amount of this
        // round.
        town.stock.OnMakeResourceModification({{"wood", -town.Left("wood")}});
        town.Need<EventBus>().Dispatch<ON_EXPLORATION>(exploration);
        amounts.insert(town.Left("wood"));
    }
    // The 0 comes from the other event, which gives no wood, and 7 is never reached. The set is
    // sorted, so the order is fixed.
    EXPECT_THAT(amounts, ElementsAre(0, 1, 2, 3, 4, 5, 6));
}

TEST_F(ExplorationTest, EnemiesComeFromTheExploredGround) {
    // Asks for three enemies with the id 1. The table below has another enemy in front, so taking
    // the first row would be noticed.
    SmallTownTables tables = WithEvents({{.type = ExploreEventType::Enemy, .param1 = "1", .param2 = "3"}});
    tables.Set<EnemyConfig>({{.id = 0, .key = "other"}, {.id = 1, .key = "lurker"}});
    SmallTown town(tables);
    // Gets past the first minutes, in which no enemies come.
    town.Run(2005);
    std::vector<TileIndex> tiles = HideEvents(town);
    ASSERT_GE(tiles.size(), 2u);
    tiles.resize(2);
    town.Order(UnlockTileList{.key = "default", .indexList = tiles});
    std::vector<TileIndex> places;
    Query<const EnemyAttackComponent, const FixedPosition>(town.Need<World>())
        .ForEach([&](const EnemyAttackComponent& enemy, const FixedPosition& place) {
            EXPECT_EQ(enemy.EnemyConfigId, 1);
            places.push_back(TileAt(OnGround(place.Position)));
        });
    // Three enemies on two tiles: the places are used in turn, so one tile gets a second enemy.
    EXPECT_THAT(places, ElementsAre(tiles[1], tiles[0], tiles[1]));
}

}  // namespace exploration_test

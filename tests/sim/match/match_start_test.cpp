#include <gtest/gtest.h>

#include "sim/building/small_town.h"

namespace match_start_test {

SmallTownTables WithALeaderWhoDoublesFood() {
    GameBuffConfig harvest{.id = 0, .buff_key = "production_rate", .param = "food,1"};
    harvest.OnAfterDeserialize();
    SmallTownTables tables;
    tables.Set<GameBuffConfig>({harvest});
    tables.Set<LeaderBuffConfig>({{.id = 0, .buffs = {0}}});
    return tables;
}

int FoodOf(const Match& match) { return match.Need<ResourceController>().GetResProductionSpeed("food"); }

TEST(MatchStart, TheFirstHeadquartersStandsBeforeTheBuffsCome) {
    SmallTown town(WithALeaderWhoDoublesFood(), {.randomBuffs = {0}});
    EXPECT_EQ(FoodOf(town), 20);

    SmallTown resumed(WithALeaderWhoDoublesFood(), {}, town.Save());
    EXPECT_EQ(FoodOf(resumed), 20);
    resumed.Put(SmallTownTables::Farm, {6, 0});
    EXPECT_EQ(FoodOf(resumed), 20 + 2 * 4) << "what is built later has the buff, and once";
}

TEST(MatchStart, ASolitaryRunGoesToWhoeverContinuesIt) {
    const auto playedBy = [](int64_t id) { return MatchSetup{.players = {{.PlayerId = id}}, .localPlayerId = id}; };
    for (const auto& [first, second] : {std::pair(5, 7), {5, 0}, {0, 7}}) {
        MatchSetup setup = playedBy(first);
        setup.randomBuffs = {0};
        SmallTown town(WithALeaderWhoDoublesFood(), setup);
        town.Put(SmallTownTables::Farm, {6, 0});

        SmallTown taken(WithALeaderWhoDoublesFood(), playedBy(second), town.Save());
        EXPECT_EQ(FoodOf(taken), FoodOf(town));
        taken.Order(RemoveBuildingList{.indexList = {taken.Tile({6, 0})}});
        EXPECT_FALSE(taken.Find({6, 0})) << first << " to " << second;
    }
}

}  // namespace match_start_test

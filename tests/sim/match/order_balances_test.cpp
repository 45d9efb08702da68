#include "sim/match/order_balances.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"
#include "sim/data/rows/map_rows.h"

namespace order_balances_test {

using enum BuildingStateType;
using Tables = SmallTownTables;

// On this map, removing a working building returns half of its cost. Static resources, such as people, return in full.
SmallTownTables GenerousTables() {
    SmallTownTables tables;
    tables.Set<MapConfig>({{.custom_args = "rm_bd_res|0.5"}});
    return tables;
}

struct OrderBalancesTest : testing::Test {
    std::map<std::string, int> Account() {
        std::map<std::string, int> account;
        for (const std::string key : {"people", "wood", "food", "ink"}) {
            account[key] = town.Left(key);
            account[key + " a day"] = economy.GetResProductionSpeed(key);
        }
        return account;
    }

    void ExpectComesTrue(const ResourceBalance& foretold, const std::function<void()>& order) {
        std::map<std::string, int> expected = Account();
        for (const auto& [key, count] : foretold.stock) expected[key] += count;
        for (const auto& [key, count] : foretold.perDay) expected[key + " a day"] += count;
        expected.erase("exp");
        order();
        EXPECT_EQ(Account(), expected);
    }

    SmallTown town{GenerousTables()};
    const OrderBalances& balances = town.Need<OrderBalances>();
    const ResourceController& economy = town.Need<ResourceController>();
};

TEST_F(OrderBalancesTest, RemovingGivesBackWhatTheyForetellInEachState) {
    const auto untilState = [&](BuildingDao& building, BuildingStateType state) {
        while (building.building_state != state) town.Run(1);
    };
    const std::pair<const char*, std::function<void(BuildingDao&)>> Cases[] = {
        {"not begun", [](BuildingDao&) {}},
        {"begun", [&](BuildingDao& farm) { untilState(farm, BUILDING); }},
        {"finished", [&](BuildingDao& farm) { untilState(farm, BUILD_FINISHED); }},
        {"with an upgrade ordered",
         [&](BuildingDao& farm) {
             untilState(farm, BUILD_FINISHED);
             town.Order(UpgradeBuildingList{.indexList = {farm.index}});
         }},
        {"in ruins",
         [&](BuildingDao& farm) {
             untilState(farm, BUILD_FINISHED);
             town.Need<BuildingLife>().Ruin(farm);
         }},
    };
    for (const auto& [state, prepare] : Cases) {
        SCOPED_TRACE(state);
        town.Build(Tables::Farm, {8, 0});
        prepare(town.At({8, 0}));
        const std::vector<TileIndex> farm = {town.Tile({8, 0})};
        ExpectComesTrue(balances.OfRemoving(farm), [&] { town.Order(RemoveBuildingList{.indexList = farm}); });
    }
}

TEST_F(OrderBalancesTest, CostsOfSeveralAreSummed) {
    std::vector<TileIndex> houses;
    for (const TileIndex place : {TileIndex{8, 0}, {8, 4}, {8, 8}})
        houses.push_back(town.Put(Tables::House, place).index);
    ExpectComesTrue(balances.OfUpgrading(houses), [&] { town.Order(UpgradeBuildingList{.indexList = houses}); });
    EXPECT_THAT(balances.OfUpgrading(houses).stock, testing::ElementsAre(ResourceKeyPair{"wood", -60}));
}

TEST_F(OrderBalancesTest, ARepairedRuinBringsTheSameAgain) {
    BuildingDao& house = town.Put(Tables::House, {8, 0});
    house.SetHealth(50);
    EXPECT_THAT(balances.OfRepairing({house.index}).stock, testing::ElementsAre(ResourceKeyPair{"wood", -3}));
    town.Need<BuildingLife>().Ruin(house);
    ExpectComesTrue(balances.OfRepairing({house.index}), [&] {
        town.Order(RepairBuildingList{.indexList = {house.index}});
        while (!house.working) town.Run(1);
    });
}

}  // namespace order_balances_test

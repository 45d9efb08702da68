#include "sim/match/building_requests.h"

#include <gmock/gmock.h>

#include "sim/building/placement_rules.h"
#include "sim/building/small_town.h"
#include "sim/data/rows/map_rows.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/match/test_room.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/soldiers/defence_towers.h"

namespace building_requests_test {

using Tables = SmallTownTables;
using enum BuildingUpgradeFailedReason;
using testing::ElementsAre;
using Places = std::vector<TileIndex>;

struct TownRequestsTest : testing::Test {
    static Tables WithRefunds() {
        Tables tables;
        tables.Set<MapConfig>({{.custom_args = "rm_bd_res|0.5"}});
        return tables;
    }

    std::string Hint() {
        std::string text;
        EventBus screen;
        Owner player;
        screen.Listen<SHOW_HINT>(player, [&](const HintArg& hint) { text = hint.text; });
        town.Run(1);
        town.Need<Cues>().RaiseOn(screen);
        return text;
    }
    int FoodADay() { return town.Need<ResourceController>().GetResProductionSpeed("food"); }

    SmallTown town{WithRefunds()};
    BuildingRequests& requests = town.Get<BuildingRequests>();
};

TEST_F(TownRequestsTest, WhatWasPaidComesBack) {
    town.Build(Tables::Farm, {6, 0});
    town.Build(Tables::House, {-6, 0});
    EXPECT_EQ(town.Left("wood"), 100 - 7 - 10);
    EXPECT_EQ(town.Left("people"), 8);
    EXPECT_EQ(FoodADay(), 20 - 1);
    EXPECT_TRUE(requests.RemoveBuildings({town.Tile({-6, 0})}));
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 100 - 7) << "all of it: nobody had begun";
    EXPECT_EQ(FoodADay(), 20);

    town.Run(40);
    town.Order(UpgradeBuildingList{.indexList = {town.Tile({6, 0})}});
    town.Run(40);
    EXPECT_EQ(town.Left("wood"), 100 - 20);
    EXPECT_EQ(town.Left("people"), 7);
    town.Order(RemoveBuildingList{.indexList = {town.Tile({6, 0}), town.Tile({0, 0})}});
    EXPECT_EQ(town.Left("wood"), 90);
    EXPECT_EQ(town.Left("people"), 10);
    EXPECT_TRUE(town.Find({0, 0})) << "nobody removes the headquarters";
}

TEST_F(TownRequestsTest, AFreeBuildComesBackAsOne) {
    town.stock.AddFreeBuilding("house_0", 1);
    town.stock.OnMakeResourceModification({{"wood", -100}});
    EXPECT_TRUE(requests.IsBuildingCanBuildDetailed(town.Config(Tables::House)));
    town.Build(Tables::House, {6, 0});
    EXPECT_FALSE(requests.IsBuildingCanBuildDetailed(town.Config(Tables::House)));
    EXPECT_THAT(requests.GetShortage(town.Config(Tables::House)).resources, ElementsAre(ResourceKeyPair{"wood", 10}));
    town.Order(RemoveBuildingList{.indexList = {town.Tile({6, 0})}});
    EXPECT_EQ(town.Left("wood"), 0);
    EXPECT_EQ(town.stock.GetFreeBuildingCountByKey("house_0"), 1);
    EXPECT_THAT(town.stock.GetFreeBuildingList(), ElementsAre("house_0"));
}

TEST_F(TownRequestsTest, AnotherOneIsPaidAfterThoseOnTheirWay) {
    const BuildingConfig& house = town.Config(Tables::House);
    town.stock.OnMakeResourceModification({{"wood", -75}});
    for (const auto& [x, canGoOn] : {std::pair(6, true), {-6, false}}) {
        EXPECT_TRUE(requests.AddBuilding(house, town.Tile({x, 0})));
        EXPECT_EQ(requests.IsBuildingCanBuildDetailed(house), canGoOn)
            << "25 wood are there, and none of it is taken yet";
    }
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 5);
    town.stock.AddFreeBuilding("house_0", 2);
    EXPECT_TRUE(requests.AddBuilding(house, town.Tile({6, 4})));
    EXPECT_TRUE(requests.IsBuildingCanBuildDetailed(house));
    EXPECT_TRUE(requests.AddBuilding(house, town.Tile({6, 7})));
    EXPECT_FALSE(requests.IsBuildingCanBuildDetailed(house));

    town.stock.OnMakeResourceModification({{"wood", 400}});
    const ResourceShortage shortage = requests.GetShortage(house, 23);
    EXPECT_THAT(shortage.resources, ElementsAre(ResourceKeyPair{"food", 5})) << "20 a day feed 20 houses";
    EXPECT_TRUE(shortage.isDaily);
}

TEST_F(TownRequestsTest, WhatIsPromisedIsNotSpentAgain) {
    const BuildingConfig& house = town.Config(Tables::House);
    town.stock.OnMakeResourceModification({{"wood", -85}});
    EXPECT_TRUE(requests.AddBuilding(house, town.Tile({6, 0})));
    EXPECT_FALSE(requests.AddBuilding(house, town.Tile({-6, 0}))) << "of 15 wood 10 are promised";
    EXPECT_THAT(requests.GetShortage(house).resources, ElementsAre(ResourceKeyPair{"wood", 5}));
    town.Put(Tables::Well, {6, 0});
    town.Run(1);
    EXPECT_TRUE(requests.AddBuilding(house, town.Tile({-6, 0}))) << "the first came to nothing";
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 5);

    const TileIndex one = town.Put(Tables::House, {6, 4}).index, other = town.Put(Tables::House, {6, 8}).index;
    town.stock.OnMakeResourceModification({{"wood", 20}});
    EXPECT_TRUE(requests.UpgradeBuildings({one}));
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(other), COST_NOT_ENOUGH);
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 5);

    const TileIndex well = town.Put(Tables::Well, {-6, 6}).index;
    for (const TileIndex ruin : {other, well})
        town.Need<BuildingLife>().Ruin(*town.buildings.GetBuildingDaoByIndex(ruin));
    EXPECT_TRUE(requests.RepairBuildings({other}));
    EXPECT_FALSE(requests.RepairBuildings({well}));
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 2);
}

TEST(BuildingRequests, AClearingIsPromisedAsWell) {
    Tables tables;
    tables.Set<NrResourceConfig>({{.key = "rock",
                                   .remove_cost_res = "people",
                                   .remove_cost_num = -6,
                                   .remove_time = 1,
                                   .terrain = TileType::STONE_RES}});
    SmallTown town(tables);
    auto& requests = town.Need<BuildingRequests>();
    const TileIndex rocks[] = {town.Tile({5, 5}), town.Tile({8, 5})};
    for (const TileIndex rock : rocks) town.Need<MapGrid>().terrain[rock] = TileType::STONE_RES;
    EXPECT_TRUE(requests.RemoveNaturalResource(rocks[0]));
    EXPECT_FALSE(requests.RemoveNaturalResource(rocks[1])) << "six of ten people are promised";
    town.Need<MapGrid>().terrain[rocks[0]] = TileType::LAND;
    town.Run(1);
    EXPECT_TRUE(requests.RemoveNaturalResource(rocks[1])) << "the first came to nothing";
    town.Run(1);
    EXPECT_EQ(town.Left("people"), 4);
}

TEST_F(TownRequestsTest, ATowerOutOfStockIsRefusedBeforeItIsOrdered) {
    const BuildingConfig& tower = town.Config(Tables::Tower);
    EXPECT_TRUE(requests.HasTowerInStock(tower)) << "no such kind is counted";
    DefenceTowerDao& kind = *town.Need<DefenceTowers>().AddDefenceTower("tower", LocalPlayer);
    kind.chargeCount = 2;
    EXPECT_TRUE(requests.AddBuilding(tower, town.Tile({6, 0})));
    EXPECT_TRUE(requests.IsBuildingCanBuildDetailed(tower));
    EXPECT_TRUE(requests.AddBuilding(tower, town.Tile({-6, 0})));
    EXPECT_FALSE(requests.IsBuildingCanBuildDetailed(tower));
    EXPECT_FALSE(requests.AddBuilding(tower, town.Tile({0, 6})));
}

TEST_F(TownRequestsTest, ALostUpgradeGivesBackWhatItOccupied) {
    BuildingDao& farm = town.Put(Tables::Farm, {6, 0});
    town.Order(UpgradeBuildingList{.indexList = {farm.index}});
    town.Run(5);
    ASSERT_EQ(farm.building_state, BuildingStateType::UPGRADING);
    EXPECT_EQ(town.Left("people"), 9);
    town.Need<BuildingLife>().Ruin(farm);
    EXPECT_EQ(town.Left("people"), 10);
    EXPECT_EQ(town.Left("wood"), 100 - 13);
}

TEST_F(TownRequestsTest, FreeWallsAreNotAskedFromTheStock) {
    town.stock.AddFreeBuilding("wall", 2);
    town.stock.OnMakeResourceModification({{"wood", -95}});
    const auto wallOf = [&](int length) {
        Places tiles;
        for (int x = 0; x < length; ++x) tiles.push_back(town.Tile({x, 8}));
        return tiles;
    };
    EXPECT_FALSE(requests.AddWalls(town.Config(Tables::Wall), wallOf(5)));
    EXPECT_EQ(Hint(), "所需资源不足");
    EXPECT_TRUE(requests.AddWalls(town.Config(Tables::Wall), wallOf(4)));
    town.Run(1);
    EXPECT_EQ(town.Left("wood"), 1);
    EXPECT_FALSE(requests.AddWalls(town.Config(Tables::Wall), wallOf(5)));
    EXPECT_EQ(Hint(), "所选位置不可建造");
}

TEST(BuildingRequests, WallsWaitForTheirDiscoveryUnlessTheyAreFree) {
    Tables tables;
    tables.Set<LabItemConfig>({{.key = "masonry", .unlock_buildings = {"wall"}}});
    SmallTown town(tables);
    auto& requests = town.Need<BuildingRequests>();
    const Places two = {town.Tile({0, 8}), town.Tile({1, 8})};
    town.stock.AddFreeBuilding("wall", 1);
    EXPECT_FALSE(requests.AddWalls(town.Config(Tables::Wall), two));
    EXPECT_TRUE(requests.AddWalls(town.Config(Tables::Wall), {town.Tile({4, 8})}));
    town.Order(UnlockLab{.key = "masonry"});
    EXPECT_TRUE(requests.AddWalls(town.Config(Tables::Wall), two));
}

TEST(BuildingRequests, GrantedBuildingsRunOut) {
    Tables tables;
    for (const int id : {Tables::House, Tables::Wall}) tables.buildings[size_t(id)].need_count = true;
    SmallTown town(tables);
    auto& requests = town.Get<BuildingRequests>();
    const BuildingConfig &house = town.Config(Tables::House), &wall = town.Config(Tables::Wall);
    town.buildings.AddBuildingLeftCount(house, 1);
    EXPECT_TRUE(requests.AddBuilding(house, town.Tile({4, 0})));
    EXPECT_FALSE(requests.AddBuilding(house, town.Tile({8, 0}))) << "the first is on its way";
    town.Run(1);
    EXPECT_EQ(town.buildings.GetBuildingLeftCount(house), 0);
    EXPECT_FALSE(requests.AddBuilding(house, town.Tile({12, 0})));

    town.buildings.AddBuildingLeftCount(wall, 1);
    EXPECT_FALSE(requests.AddWalls(wall, {town.Tile({0, 8}), town.Tile({1, 8})}));
    EXPECT_TRUE(requests.AddWalls(wall, {town.Tile({0, 8})}));
    EXPECT_FALSE(requests.AddWalls(wall, {town.Tile({1, 8})}));
}

TEST(BuildingRequests, AGrantIsLostOnlyOnceAWorkerHasBegun) {
    Tables tables;
    tables.buildings[Tables::House].need_count = true;
    SmallTown town(tables);
    const BuildingConfig& house = town.Config(Tables::House);
    const TileIndex place = town.Tile({6, 0});
    const auto cancel = [place](SmallTown& in) {
        EXPECT_TRUE(in.Need<BuildingRequests>().RemoveBuildings({place}));
        EXPECT_TRUE(in.Need<BuildingRequests>().RemoveBuildings({place})) << "a second tap, before the first arrives";
        in.Run(1);
    };
    town.buildings.AddBuildingLeftCount(house, 1);
    town.Build(Tables::House, {6, 0});
    EXPECT_EQ(town.buildings.GetBuildingLeftCount(house), 0);
    cancel(town);
    EXPECT_EQ(town.buildings.GetBuildingLeftCount(house), 1);

    town.Build(Tables::House, {6, 0});
    SmallTown resumed(tables, {}, town.Save());
    const int id = MapAlgorithms::GetTileIdByIndex(place);
    resumed.Need<EnemyAttackSystem>().EnemyBuildingAttackMap.Add(id, {.Damage = 1});
    resumed.Run(1);
    EXPECT_FALSE(resumed.Find({6, 0}));
    EXPECT_EQ(resumed.buildings.GetBuildingLeftCount(house), 1);

    while (town.At({6, 0}).building_state == BuildingStateType::NOT_BUILDING) town.Run(1);
    cancel(town);
    EXPECT_EQ(town.buildings.GetBuildingLeftCount(house), 0);
}

TEST(BuildingRequests, AnOrderThatComesToNothingKeepsNoGrant) {
    Tables tables;
    tables.buildings[Tables::House].need_count = true;
    SmallTown town(tables);
    auto& requests = town.Need<BuildingRequests>();
    const BuildingConfig& house = town.Config(Tables::House);
    town.buildings.AddBuildingLeftCount(house, 1);

    EXPECT_TRUE(requests.AddBuilding(house, town.Tile({4, 0})));
    town.Put(Tables::Well, {4, 0});
    town.Run(1);
    EXPECT_EQ(requests.GetBuildingLeftCount(house), 1) << "the place was taken meanwhile";

    town.Need<Commands>().Stop();
    EXPECT_FALSE(requests.AddBuilding(house, town.Tile({8, 0})));
    EXPECT_EQ(requests.GetBuildingLeftCount(house), 1) << "it was never sent";
}

// Two players who share a town. Each has 200 wood.
struct FriendsTest : testing::Test {
    FriendsTest() {
        for (const int player : {1, 2}) {
            Match& match = room.Of(player);
            std::ranges::fill(match.Need<MapGrid>().state.Values(), TileState::Unlocked);
            match.Start();
            match.Need<ResourceModel>().OnModifyResourceCapacity({{"wood", 100}});
            match.Need<ResourceModel>().OnMakeResourceModification({{"wood", 100}});
        }
    }

    bool BuildHouse(int player, TileIndex offset) {
        Match& match = room.Of(player);
        const auto& tables = match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>();
        const TileIndex tile = match.Need<MapController>().GetMapCenter() + offset;
        return match.Need<BuildingRequests>().AddBuilding(*tables.At(Tables::House), tile);
    }

    TestRoom room{GameMode::Cooperation, 2, Tables().Finish()};
};

TEST_F(FriendsTest, AnOrderStaysPromisedUntilALaterCommandIsBack) {
    auto& stock = room.Of(1).Need<ResourceModel>();
    room.Run();
    stock.OnMakeResourceModification({{"wood", 15 - stock.GetResourceLeftByKey("wood")}});
    room.LoseCommands(1, true);
    EXPECT_TRUE(BuildHouse(1, {6, 0}));
    room.SetConnected(1, false);
    for (int frame = 0; frame < 150; ++frame) room.Run();
    EXPECT_FALSE(BuildHouse(1, {-6, 0}));
    room.LoseCommands(1, false);
    room.SetConnected(1, true);
    for (int frame = 0; frame < 3; ++frame) room.Run();
    EXPECT_FALSE(BuildHouse(1, {-6, 0})) << "the first may still come";
    for (int frame = 0; frame < 12; ++frame) room.Run();
    EXPECT_TRUE(BuildHouse(1, {-6, 0})) << "it is lost";
}

TEST_F(FriendsTest, AHiccupAfterABreakHoldsNoPrice) {
    auto& stock = room.Of(1).Need<ResourceModel>();
    room.Run();
    stock.OnMakeResourceModification({{"wood", 15 - stock.GetResourceLeftByKey("wood")}});
    room.LoseCommands(1, true);
    EXPECT_TRUE(BuildHouse(1, {6, 0}));
    room.Run();
    room.LoseCommands(1, false);
    for (int hiccup = 0; hiccup < 3; ++hiccup) {  // Player 1 misses two frames, and then catches up.
        room.SetConnected(1, false);
        for (int frame = 0; frame < 2; ++frame) room.Run();
        room.SetConnected(1, true);
        for (int frame = 0; frame < 15; ++frame) room.Run();
    }
    EXPECT_TRUE(BuildHouse(1, {-6, 0}));
}

TEST_F(FriendsTest, WhoIsSlowerThanAFriendPaysNothing) {
    const auto wood = [this](int player) { return room.Of(player).Need<ResourceModel>().GetResourceLeftByKey("wood"); };
    for (const int player : {1, 2}) EXPECT_TRUE(BuildHouse(player, {6, 0}));
    room.Run();
    EXPECT_EQ(wood(2) - wood(1), 10);
}

TEST_F(TownRequestsTest, TellsWhatKeepsHimFromBuilding) {
    using enum BuildingAvailability;
    const BuildingConfig& house = town.Config(Tables::House);
    EXPECT_EQ(requests.IsBuildingCanBuildSimplified(house), Available);
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(town.Tile({0, 0})), OTHER_PLAYER_NOT_UNLOCK);
    town.Need<LabModel>().PermitHeadquarterLevel(LocalPlayer, 1);
    EXPECT_TRUE(requests.CanHeadquarterLevelUp());
    EXPECT_TRUE(requests.AskUpgradeBuilding(town.Tile({0, 0})));
    EXPECT_FALSE(requests.AskUpgradeBuilding(town.Tile({1, 9})));
    town.stock.ModifyProductionDic({{"food", -20}});
    EXPECT_EQ(requests.IsBuildingCanBuildSimplified(house), LacksProduction);
    town.stock.OnMakeResourceModification({{"wood", -100}});
    town.stock.AddFreeBuilding("house_0", 1);
    EXPECT_EQ(requests.IsBuildingCanBuildSimplified(house), LacksStock);
    EXPECT_FALSE(requests.CanHeadquarterLevelUp());
}

TEST_F(TownRequestsTest, RequestsForAllGoAsFarAsTheStock) {
    Places row;
    for (const int x : {4, 6, 8, 10}) row.push_back(town.Put(Tables::House, {x, 0}).index);
    town.Put(Tables::House2, {12, 0});
    town.stock.OnMakeResourceModification({{"wood", -55}});
    EXPECT_THAT(requests.GetUpgradeAllBuildingList(row[1]), ElementsAre(row[1], row[2]));
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(row[1], 2), OK);
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(row[1], 3), COST_NOT_ENOUGH);
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(town.Tile({12, 0})), ALREADY_MAX);
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(town.Tile({1, 9})), NOT_SELF_BUILDING);
    EXPECT_FALSE(requests.UpgradeBuildings(requests.GetUpgradeAllBuildingList(town.Tile({12, 0}))));
    EXPECT_EQ(Hint(), "建筑已满级") << "what cannot be upgraded stays in the list, so that he is told why";
    EXPECT_THAT(requests.GetRemoveAllBuildingList(row[0]), testing::SizeIs(5));

    for (const TileIndex house : row) town.Need<BuildingLife>().Ruin(*town.buildings.GetBuildingDaoByIndex(house));
    EXPECT_EQ(requests.CheckCanBuildingUpgradeReason(row[1]), DAMAGED);
    town.stock.OnMakeResourceModification({{"wood", -38}});
    EXPECT_THAT(requests.GetRepairAllBuildingList(row[0]), ElementsAre(row[0], row[1]));
    EXPECT_FALSE(requests.RepairBuildings(row));
    EXPECT_EQ(Hint(), "维修所需资源不足");
    EXPECT_FALSE(requests.RepairBuildings({row[0], row[1], row[2], town.Tile({12, 0})}));
    EXPECT_EQ(Hint(), "维修所需资源不足") << "the first reason, not that the last one is whole";
    EXPECT_TRUE(requests.RepairBuildings({row[0]}));
    town.Run(1);
    EXPECT_FALSE(requests.RepairBuildings({row[0]}));
    EXPECT_EQ(Hint(), "建筑已在维修中");
    EXPECT_THAT(requests.AskRepairAllBuildings(row[0]), ElementsAre(row[1]));
    town.stock.OnMakeResourceModification({{"wood", -4}});
    EXPECT_THAT(requests.AskRepairAllBuildings(row[0]), testing::IsEmpty());
    EXPECT_EQ(Hint(), "维修所需资源不足，暂无可维修建筑");
}

TEST_F(TownRequestsTest, TellsWhatAnUpgradeCostsAndBrings) {
    const auto& worth = town.Need<BuildingWorth>();
    const BuildingDao& farm = town.Put(Tables::Farm, {6, 0});
    const BuildingDao& house = town.Put(Tables::House, {10, 0});
    const auto cost = worth.GetBuildingUpgradeCostResource(house);
    EXPECT_THAT(cost->resources, ElementsAre(ResourceKeyPair{"wood", -20}));
    EXPECT_THAT(cost->upkeep, ElementsAre(ResourceKeyPair{"food", -2}));
    const auto profit = worth.GetBuildingUpgradeProfit({&farm, &house});
    ASSERT_EQ(profit.size(), 2u);
    EXPECT_EQ(std::pair(profit[0].key, profit[0].deltaChange), std::pair(std::string("people"), 4));
    EXPECT_EQ(std::pair(profit[1].key, profit[1].deltaChange), std::pair(std::string("food"), 2));

    std::vector<std::string> changed;
    for (const auto& line : worth.GetBuildingUpgradeProfit({&town.At({0, 0})})) changed.push_back(line.key);
    EXPECT_THAT(changed, ElementsAre("people", "food")) << "the stock that the town began with is not taken back";
}

TEST(BuildingWorth, CountsExperienceOfNeighboursFromBothSides) {
    Tables tables;
    tables.buildings[Tables::House].property_config.gain_exp = 3;
    using enum BuildingTypeType;
    tables.Set<BuffConfig>({{.id = 0, .gain_exp = 2, .from_type = LIVING, .to_type = LIVING},
                            {.id = 1, .gain_exp = 5, .from_type = LIVING, .to_type = FARM}});
    SmallTown town(tables);
    const auto& worth = town.Need<BuildingWorth>();
    const BuildingDao& house = town.Put(Tables::House, {4, 0});
    town.Put(Tables::House, {6, 0});
    const BuildingDao& farm = town.Put(Tables::Farm, {4, 4});
    EXPECT_EQ(worth.CalculateBuildingAddExp(house), 3);
    EXPECT_EQ(worth.CalculateBuildingBorderingAddExp(house), 4 + 5);
    EXPECT_EQ(worth.CalculateBuildingBorderingAddExp(farm), 5 + 5);
    const auto planned = worth.GetNeighbourExp(town.Config(Tables::House), town.Tile({2, 0}));
    EXPECT_EQ(planned.total, 4 + 5);
    EXPECT_THAT(planned.ofNeighbours, ElementsAre(std::pair(house.index, 2)));

    town.Build(Tables::House, {4, -2});
    ASSERT_EQ(town.At({4, -2}).building_state, BuildingStateType::NOT_BUILDING);
    EXPECT_EQ(worth.CalculateBuildingBorderingAddExp(house), 4 + 5) << "it may still be cancelled";
}

}  // namespace building_requests_test

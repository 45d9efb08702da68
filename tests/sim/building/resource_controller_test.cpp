#include "sim/building/resource_controller.h"

#include <gmock/gmock.h>

#include <climits>

#include "sim/building/test_town.h"
#include "sim/match/test_room.h"

namespace resource_controller_test {

using testing::ElementsAre;
using testing::IsEmpty;
using Changes = std::vector<ResourceKeyPair>;

// Buffs of the match and of buildings in these tests, by their ids.
enum { Interest, Convert, Extra, Crit, Overdraft, FreeCamp, Taxes, NoShrines, GreatShrines };
enum { MoreWood, MuchMoreWood, MorePeople, NoWood };

BuildingConfig Building(int id, std::string key, BuildingTypeType type, Changes given, Changes made) {
    BuildingConfig building{.id = id, .key = std::move(key), .building_type = type};
    building.res_config.resource_modification_list = std::move(given);
    building.res_config.OnAfterDeserialize();
    building.production_config.resource_production_list = std::move(made);
    building.production_config.OnAfterDeserialize();
    return building;
}

Configurator Tables() {
    using enum BuildingTypeType;
    Configurator tables;
    tables.Set<ResourceConfig>({{.id = 0, .key = "people", .is_static = true},
                                {.id = 1, .key = "wood", .score = 2},
                                {.id = 90, .key = "ink"}});
    tables.Set<Parameters>({{.RESOURCE_CRIT_MULT = 2, .RES_OVERDRAFT_REDUCE_RATE = Fix::Half}});

    std::vector<BuildingConfig> buildings = {
        Building(0, "house", LIVING, {{"people", 6}, {"wood", 10}}, {}),
        Building(1, "camp", WOOD, {{"people", -2}}, {{"wood", 3}, {"ink", -3}}),
        Building(2, "store", WAREHOUSE, {}, {}),
        Building(3, "shrine", OTHER, {}, {}),
        Building(4, "palace", LIVING, {{"people", 4}}, {}),
        Building(5, "quarrel", OTHER, {}, {}),
    };
    buildings[2].cap_config.capacity_modification_list = {{"wood", 100}, {"ink", 100}};
    buildings[2].property_config = {.building_buffs = {MoreWood, MuchMoreWood}, .buff_width = 4};
    for (int id : {3, 4}) buildings[id].property_config = {.building_buffs = {MorePeople}, .buff_width = 4};
    buildings[5].property_config = {.building_buffs = {NoWood}, .buff_width = 4};
    tables.Set(std::move(buildings));
    tables.Set<BuildingProductionBuffConfig>({{.id = MoreWood, .limit_resource_list = {"wood"}, .buff_ratio = Fix(1.2)},
                                              {.id = MuchMoreWood, .buff_ratio = Fix(1.5)},
                                              {.id = MorePeople,
                                               .limit_building_type_list = {FARM, LIVING},
                                               .limit_resource_list = {"wood", "people"},
                                               .buff_ratio = Fix(1.25)},
                                              {.id = NoWood, .limit_resource_list = {"wood"}, .buff_ratio = 0}});

    std::vector<GameBuffConfig> buffs = {
        {.id = Interest, .buff_key = "res_interest", .param = "wood,0.1"},
        {.id = Convert, .buff_key = "res_convert", .param = "wood,ink,0.5"},
        {.id = Extra, .buff_key = "extra_res_rate", .param = "0.5"},
        {.id = Crit, .buff_key = "res_crit_rate", .param = "1"},
        {.id = Overdraft, .buff_key = "res_overdraft", .param = "0.5"},
        {.id = FreeCamp, .buff_key = "add_free_building", .param = "camp,2"},
        {.id = Taxes, .buff_key = "production_value", .param = "wood,5"},
        {.id = NoShrines, .buff_key = "rm_building_production_buff", .param = "13"},
        {.id = GreatShrines, .buff_key = "building_production_buff_rate", .param = "13,1"},
    };
    for (GameBuffConfig& buff : buffs) buff.OnAfterDeserialize();
    tables.Set(std::move(buffs));
    return tables;
}

struct ResourceControllerTest : testing::Test {
    int Left(std::string_view key) { return town.stock.GetResourceLeftByKey(key, false); }
    BuildingDao& At(TileIndex index) { return *town.Need<BuildingModel>().GetBuildingDaoByIndex(index); }

    void Ruin(BuildingDao& building) {
        building.damaged = true;
        town.economy.OnBuildingStopWorking(building);
    }
    void Rebuild(BuildingDao& building) {
        building.damaged = false;
        town.economy.OnBuildingRecoverWorking(building);
    }

    TestTown town{Tables()};
};

TEST_F(ResourceControllerTest, NeighboursChangeWhatABuildingMakesAndUsesUp) {
    town.Build("house", {0, 0});
    town.Build("camp", {10, 10});
    EXPECT_EQ(town.economy.GetResProductionSpeed("wood"), 3);
    town.Build("store", {13, 10});
    EXPECT_EQ(town.economy.GetResProductionSpeed("wood"), 3) << "too far away";
    town.Build("store", {12, 8});
    EXPECT_EQ(town.economy.GetResProductionSpeed("wood"), 6);
    EXPECT_EQ(town.economy.GetResProductionSpeed("ink"), -5);
    EXPECT_THAT(town.economy.CalculateProductionIfBuilt(town.Config("camp"), {12, 10}, Fix(1.5)).at(0).count, 5);
    EXPECT_TRUE(town.economy.CheckProductionListSatisfied({{"wood", -3}}, 2));
    EXPECT_FALSE(town.economy.CheckProductionListSatisfied({{"wood", -3}}, 3));
}

TEST_F(ResourceControllerTest, AHinderedBuildingNeedsNoLess) {
    town.Build("house", {0, 0});
    town.Build("camp", {10, 10});
    town.Build("quarrel", {12, 10});
    EXPECT_EQ(town.economy.GetResProductionSpeed("wood"), 0);
    EXPECT_EQ(town.economy.GetResProductionSpeed("ink"), -3);
}

TEST_F(ResourceControllerTest, TellsBeforeABuildingStandsWhatItAndItsNeighboursWillChange) {
    town.Build("house", {0, 0});
    town.Build("camp", {10, 10});
    town.Build("store", {12, 8});
    At({12, 8}).working = false;
    At({12, 8}).building_state = BuildingStateType::BUILDING;
    const auto on = town.economy.CalculateInfluencesOnIfBuilt(town.Config("camp"), {12, 10});
    ASSERT_EQ(on.size(), 1u) << "the site of a store counts as the store";
    EXPECT_EQ(on[0].building, (TileIndex{12, 8}));
    EXPECT_NEAR(float(on[0].ratio), 1.8f, 1e-4f);
    EXPECT_THAT(on[0].resources, ElementsAre("wood"));
    EXPECT_THAT(town.economy.CalculateInfluencesOnIfBuilt(town.Config("camp"), {15, 10}), IsEmpty());

    const auto of = town.economy.CalculateInfluencesOfIfBuilt(town.Config("store"), {9, 12});
    ASSERT_EQ(of.size(), 1u);
    EXPECT_EQ(of[0].building, (TileIndex{10, 10}));
}

TEST_F(ResourceControllerTest, ARuinBringsNothingAndRebuiltTheSameAgain) {
    town.Build("store", {5, 5});
    town.Build("house", {0, 0});
    town.Build("camp", {10, 10});
    town.Build("shrine", {2, 2});
    town.Run(1);
    const Changes before = {{"people", Left("people")}, {"wood", Left("wood")}};
    EXPECT_THAT(before, ElementsAre(ResourceKeyPair{"people", 6}, ResourceKeyPair{"wood", 10}));

    for (TileIndex index : {TileIndex{0, 0}, {10, 10}, {5, 5}, {2, 2}}) Ruin(At(index));
    town.Run(1);
    EXPECT_EQ(Left("people"), -2);
    EXPECT_EQ(Left("wood"), 10) << "once given, it stays";
    EXPECT_EQ(town.stock.GetResourceCapacity("wood"), 0);
    EXPECT_EQ(town.economy.GetResProductionSpeed("ink"), 0);
    EXPECT_THAT(town.economy.GetBuildingProductionList({10, 10}), IsEmpty());

    for (TileIndex index : {TileIndex{2, 2}, {5, 5}, {10, 10}, {0, 0}}) Rebuild(At(index));
    town.Run(1);
    EXPECT_EQ(Left("people"), 6);
    EXPECT_EQ(town.stock.GetResourceCapacity("wood"), 100);
    EXPECT_EQ(town.economy.GetResProductionSpeed("wood"), 3);
    EXPECT_EQ(town.economy.GetResProductionSpeed("ink"), -3) << "its upkeep, too";
}

TEST_F(ResourceControllerTest, NeighboursAddToWhatABuildingHolds) {
    auto& buffs = town.Need<GameBuffController>();
    const auto peopleAfter = [&](auto change) {
        change();
        town.Run(1);
        return Left("people");
    };
    EXPECT_EQ(peopleAfter([&] { town.Build("house", {0, 0}); }), 6);
    EXPECT_EQ(peopleAfter([&] { town.Build("shrine", {2, 2}); }), 8);
    EXPECT_EQ(peopleAfter([&] { town.Build("shrine", {3, 0}); }), 8) << "out of reach";
    EXPECT_EQ(peopleAfter([&] { buffs.AddBuff(GreatShrines); }), 15) << "6 times 1.25 times 2";
    EXPECT_EQ(peopleAfter([&] { buffs.AddBuff(NoShrines); }), 6);
    EXPECT_EQ(peopleAfter([&] { buffs.RemoveBuff(NoShrines), buffs.RemoveBuff(GreatShrines); }), 6);
    town.Run(1);
    EXPECT_EQ(Left("people"), 8);
    EXPECT_EQ(peopleAfter([&] { Ruin(At({2, 2})); }), 6);
    EXPECT_EQ(peopleAfter([&] { Rebuild(At({2, 2})); }), 8);
    town.economy.OnBuildingStopWorking(At({0, 0}));
    EXPECT_EQ(Left("people"), 0) << "at once: its record may be the next thing to go";
    EXPECT_EQ(peopleAfter([&] { town.Build("palace", {20, 20}); }), 4) << "nobody is his own neighbour";
}

TEST_F(ResourceControllerTest, SettlesTheStockOnceADay) {
    const struct {
        const char* what;
        std::vector<int> buffs;
        int wood, production;
        int woodAfter, inkAfter;
    } cases[] = {
        {"nothing special", {}, 4, 10, 14, 0},
        {"no more than there is room for", {}, 95, 10, 100, 0},
        {"interest below 1", {Interest}, 9, 0, 9, 0},
        {"interest", {Interest}, 10, 0, 11, 0},
        {"interest and costs together", {Interest}, 100, -5, 100, 0},
        {"conversion", {Convert}, 50, -10, 40, -5},
        {"more when short", {Extra}, 4, 10, 19, 0},
        {"not short", {Extra}, 10, 10, 20, 0},
        {"debts slow down", {Overdraft}, -20, 7, -17, 0},
        {"critical", {Crit}, 20, -4, 12, 0},
    };
    for (const auto& [what, buffs, wood, production, woodAfter, inkAfter] : cases) {
        TestTown other(Tables());
        other.stock.OnModifyResourceCapacity({{"wood", 100}});
        other.stock.OnMakeResourceModification({{"wood", wood}});
        other.stock.ModifyProductionDic({{"wood", production}});
        for (int buff : buffs) other.Need<GameBuffController>().AddBuff(buff);
        other.Run(200);
        EXPECT_EQ(other.stock.GetResourceLeftByKey("wood", false), wood) << what;
        other.Run(1);
        EXPECT_EQ(other.stock.GetResourceLeftByKey("wood", false), woodAfter) << what;
        EXPECT_EQ(other.stock.GetResourceLeftByKey("ink", false), inkAfter) << what;
    }
}

TEST_F(ResourceControllerTest, GoesOnFromASave) {
    town.Build("store", {10, 10});
    town.Build("shrine", {0, 0});
    town.Build("house", {1, 1});
    town.Build("camp", {11, 10});
    town.Run(350);
    TestTown resumed(Tables(), {}, town.Save());
    EXPECT_EQ(resumed.Hash().FullValue(), town.Hash().FullValue());
    for (TestTown* each : {&town, &resumed}) {
        each->economy.OnBuildingStopWorking(*each->Need<BuildingModel>().GetBuildingDaoByIndex({0, 0}));
        each->Run(350);
    }
    EXPECT_EQ(resumed.Hash().FullValue(), town.Hash().FullValue());
    EXPECT_EQ(resumed.stock.GetResourceLeftByKey("wood"), 10 + 3 * 6);
}

TEST_F(ResourceControllerTest, TakesGrantsOfBuffsOnceAndBack) {
    auto& buffs = town.Need<GameBuffController>();
    buffs.AddBuff(FreeCamp);
    buffs.AddBuff(Taxes);
    TestTown resumed(Tables(), {}, town.Save());
    EXPECT_EQ(resumed.stock.GetFreeBuildingCountByKey("camp"), 2);
    EXPECT_EQ(resumed.economy.GetResProductionSpeed("wood"), 5);
    buffs.RemoveBuff(FreeCamp);
    buffs.RemoveBuff(Taxes);
    TestTown savedWhileTheyEnd(Tables(), {}, town.Save());
    for (TestTown* each : {&town, &savedWhileTheyEnd}) {
        each->Run(1);
        EXPECT_EQ(each->stock.GetFreeBuildingCountByKey("camp"), 0);
        EXPECT_EQ(each->economy.GetResProductionSpeed("wood"), 0);
    }
}

TEST(Cooperation, EachDeviceKeepsItsOwnStock) {
    TestRoom room(GameMode::Cooperation, 2, Tables());
    for (int player : {1, 2}) room.Of(player).Start();
    const auto stockOf = [&](int player) -> ResourceModel& { return room.Of(player).Need<ResourceModel>(); };
    const auto left = [&](int player, const char* key) { return stockOf(player).GetResourceLeftByKey(key); };
    const auto build = [&](const char* key, TileIndex index, int owner) {
        for (int player : {1, 2}) {
            const BuildingConfig& config =
                *room.Of(player).Need<MatchTables>().Of(owner).Get<BuildingConfig>().Find(key);
            BuildingDao* building = room.Of(player).Need<BuildingModel>().AddBuildingByConfig(config, owner, index);
            room.Of(player).Need<ResourceController>().OnBuildingBuildFinished(*building, 1);
        }
    };
    build("store", {0, 0}, 1);
    build("store", {5, 0}, 2);
    build("house", {20, 20}, 1);
    build("shrine", {21, 20}, 2);
    build("shrine", {20, 21}, 1);
    for (int tick = 0; tick < 6; ++tick) room.Run();
    EXPECT_EQ(left(1, "people"), 8) << "his own shrine helps, the other's does not";
    EXPECT_EQ(left(2, "people"), 0);
    EXPECT_EQ(left(1, "wood"), 10);
    EXPECT_THAT(stockOf(2).GetPlayerResourceScore(), ElementsAre(testing::FieldsAre(1, 20)))
        << "what another gained is known";

    for (int player : {1, 2}) room.Of(player).Need<GameBuffController>().AddBuff(FreeCamp, 2);
    EXPECT_EQ(stockOf(1).GetFreeBuildingCountByKey("camp"), 0);
    EXPECT_EQ(stockOf(2).GetFreeBuildingCountByKey("camp"), 2);

    stockOf(2).OnMakeResourceModification({{"wood", 95}});
    room.Of(1).Need<Commands>().Send(GiveResource{.targetPlayerId = 2, .key = "wood", .count = 30});
    room.Of(1).Need<Commands>().Send(GiveResource{.targetPlayerId = 2, .key = "wood", .count = -30});
    room.Run();
    EXPECT_EQ(left(1, "wood"), -20);
    EXPECT_EQ(left(2, "wood"), 100);
    const auto spend = [&](int count) {
        stockOf(2).OnMakeResourceModification({{"wood", -count}});
        room.Run();
        return left(2, "wood");
    };
    EXPECT_EQ(spend(10), 100) << "what had no room has waited";
    EXPECT_EQ(spend(20), 95) << "and all of the 30 came, once";

    room.Of(1).Need<Commands>().Send(GiveResource{.targetPlayerId = 2, .key = "wood", .count = INT_MAX});
    for (int tick = 0; tick < 6; ++tick) room.Run();
    EXPECT_EQ(left(2, "wood"), 100) << "no gift is a debt";
    for (int player : {1, 2}) {
        for (const GameEndResourceScore& score : stockOf(player).GetPlayerResourceScore())
            EXPECT_GE(score.Score, 0) << "the backend would refuse the whole match";
    }
    EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue());
}

TEST(Resources, WhatAPlayerGainsWhileHeIsAwayIsToldOnceHeIsBack) {
    TestRoom room(GameMode::Cooperation, 2, Tables());
    const auto scoresOn = [&](int device) {
        std::map<int64_t, int> scores;
        for (const GameEndResourceScore& score : room.Of(device).Need<ResourceModel>().GetPlayerResourceScore())
            scores[score.PlayerId] = int(score.Score);
        return scores;
    };
    const auto play = [&](int ticks) {
        for (int tick = 0; tick < ticks; ++tick) room.Run();
    };
    const auto start = [](Match& match) {
        match.Start();
        match.Need<ResourceModel>().OnModifyResourceCapacity({{"wood", 100}});
        match.Need<GameBuffController>().AddBuff(Taxes);
    };
    for (int player : {1, 2}) start(room.Of(player));
    play(250);  // Beyond the end of a day.
    room.SetConnected(2, false);
    play(250);
    start(room.Rejoin(2));
    play(100);
    EXPECT_GT(scoresOn(2)[2], 0);
    EXPECT_EQ(scoresOn(1), scoresOn(2));

    const auto gain = [&] { room.Of(2).Need<ResourceModel>().OnMakeResourceModification({{"wood", 10}}); };
    for (int ticks = 1; ticks <= 5; ++ticks) {  // In some rounds, the connection breaks while a report is on its way.
        gain();
        play(ticks);
        room.SetConnected(2, false);
        gain();
        play(5);
        room.SetConnected(2, true);
        play(20);
        EXPECT_EQ(scoresOn(1)[2], room.Of(2).Need<ResourceModel>().GetResourceScore())
            << "cut off for a moment, " << ticks << " ticks after a gain";
    }
    gain();
    room.LoseCommands(2, true);
    play(5);
    room.LoseCommands(2, false);
    play(100);
    EXPECT_EQ(scoresOn(1)[2], room.Of(2).Need<ResourceModel>().GetResourceScore()) << "the report was lost";
}

}  // namespace resource_controller_test

#include "sim/units/soldiers/soldier_controller.h"

#include <gmock/gmock.h>

#include <climits>

#include "sim/ecs/base/building_blows.h"
#include "sim/match/test_room.h"
#include "sim/units/soldiers/test_army.h"
#include "support/allocation_counter.h"

namespace soldier_controller_test {

std::string SavedArmy(Match& match) { return *match.Save().GetDocumentByKey("save.json", "soldier_model"); }

TEST(SoldierModel, ANewRecord) {
    TestArmy army;
    EXPECT_EQ(SavedArmy(army),
              R"({"accu":0,"soldier_list":[],"currentLevel":0,"sequence":0,"currentEconomyBuffId":-1,)"
              R"("soldier_group_list":[],"defence_tower_List":[],"used_name_id_list":[],)"
              R"("downgraded_soldier_group_id_list":[],"extra_bond_tag_list":[],"in_game_buff_list":[],)"
              R"("damage_record_list":[]})");
}

TEST(SoldierModel, ReloadsChangeNothingAndRowsMayBeGone) {
    ArmyTables tables({{"add_soldier_count", "all,1"}, {"add_soldier_count", "guard,2"}, {"add_fight_unit", ""}});
    TestArmy army(tables);
    army.Kill(*army.Train(ArmyTables::Guards).soldiers[0]);
    army.buffs.AddBuff(0);
    army.buffs.AddBuff(1);
    army.buffs.AddBuff(2, LocalPlayer, "tower");
    army.Train(ArmyTables::Archers);
    army.Run(10);
    RunSave save = army.Save();
    for (int reload = 0; reload < 3; ++reload) {
        TestArmy resumed(tables, BattleField(), save);
        EXPECT_EQ(SavedArmy(resumed), SavedArmy(army));
        EXPECT_EQ(resumed.All<SoldierComponentData>().size(), 6u);
        EXPECT_EQ(resumed.entities.GetSoldierPositionById(1), Standing(army.model.GetSoldierById(1)->position));
        save = resumed.Save();
        resumed.Run(30);
        EXPECT_EQ(resumed.Living(), 7);
    }

    tables.Change<SoldierConfig>([](SoldierConfig& row) { row.key += row.id == ArmyTables::Guard ? "_gone" : ""; });
    tables.Set<DefenceTowerConfig>({});
    TestArmy poorer(tables, BattleField(), save);
    EXPECT_EQ(poorer.Living(), 2);
    EXPECT_EQ(poorer.Train(ArmyTables::Archers).groupId, 2);
}

TEST(SoldierModel, OnlyACooperativeMatchHasTheSmallerLimit) {
    ArmyTables tables;
    tables.Set<Parameters>({{.MAX_FIGHT_UNIT_COUNT = 6, .ONLINE_MAX_FIGHT_UNIT_COUNT = 4}});
    for (const auto& [mode, most] : {std::pair{GameMode::Alone, 6}, {GameMode::Cooperation, 4}, {GameMode::Battle, 6}})
        EXPECT_EQ(TestMatch({.mode = mode}, {}, tables).Need<SoldierModel>().GetMaxFightUnitCount(), most);
}

TEST(SoldierController, TowersTakeChargesThatComeBack) {
    TestArmy army;
    army.Order(UnlockDefenceTower{.key = "tower"});
    const DefenceTowerDao& tower = *army.model.GetDefenceTowerById(100);
    army.Run(50);
    for (const int x : {5, 9, 13}) army.Build(ArmyTables::Tower, {x, 0});
    EXPECT_EQ(tower.buildingCount, 2);
    EXPECT_FALSE(army.Find({13, 0}));
    army.Run(17);
    EXPECT_EQ(tower.chargeCount, 0);
    army.Run(1);
    EXPECT_EQ(tower.chargeCount, 1);
    army.Run(100);
    EXPECT_EQ(tower.chargeCount, 2);

    army.Need<BuildingLife>().Ruin(army.At({5, 0}));
    army.Run(1);
    EXPECT_EQ(army.controller.GetDefenceTowerUnitCount("tower", 0), 1);
    EXPECT_EQ(army.controller.GetAllFightUnitCount(0), 1);
}

TEST(SoldierController, DamageIsAddedUpByUnit) {
    TestArmy army;
    for (int twice = 0; twice < 2; ++twice) {
        army.Need<EventBus>().Ask<ON_SOLDIER_DAMAGE_DEALT>({0, "guard", 3});
        army.Need<EventBus>().Ask<ON_BUILDING_HURT_ENEMY>({.ConfigId = ArmyTables::Tower, .Damage = 5});
        army.Run(2);
    }
    EXPECT_THAT(army.model.Data().damage_record_list,
                testing::ElementsAre(testing::FieldsAre("guard", 6), testing::FieldsAre("tower", 10)));
}

TEST(SoldierController, AMapMayBeginWithAnArmy) {
    BattleField field;
    field.predefinedSave->SoldierPredefineData = SoldierPredefine{{0, 77, 1}, {1}, {"tower"}, {INT_MAX}};
    TestArmy army({}, field);
    army.Run(8);
    EXPECT_EQ(army.Living(), 3 + 2);
    EXPECT_EQ(army.model.GetDefenceTowerDaoByKey("tower")->level, 1);
}

TEST(SoldierController, ASteadyTickAllocatesNothing) {
    TestArmy army;
    army.Train(ArmyTables::Guards);
    army.Order(UnlockDefenceTower{.key = "tower"});
    army.Put(ArmyTables::Tower, {6, 0});
    army.Run(500);
    const AllocationCounter allocations;
    army.Run(50);  // This stops before the end of the day, when the stock changes.
    EXPECT_EQ(allocations.Count(), 0);
}

struct TwoAllies : TestRoom {
    explicit TwoAllies(ArmyTables tables = {}) : TestRoom(GameMode::Cooperation, 2, tables.Finish()) {
        for (const int player : {1, 2}) {
            std::ranges::fill(Of(player).Need<MapGrid>().state.Values(), TileState::Unlocked);
            Of(player).Start();
            Of(player).Need<GameTimer>().SetTimeFreeze(false);
        }
    }
};

TEST(SoldierController, SoldiersGoWhereTheyCanStandThoughTheirOwnerIsLateOrAway) {
    for (const bool isAway : {false, true}) {
        TwoAllies room;
        const auto run = [&](int frames) {
            for (int frame = 0; frame < frames; ++frame) room.Run();
        };
        const auto runWithoutOwner = [&] {
            isAway ? room.SetConnected(2, false) : room.SetDelayed(2, true);
            run(4);
            isAway ? room.SetConnected(2, true) : room.SetDelayed(2, false);
            run(60);
            for (const SoldierDao* soldier : room.Of(2).Need<SoldierModel>().GetPlayerSoldierList()) {
                const TileIndex tile = SoldierCell::At(soldier->position).WeighedTile();
                EXPECT_TRUE(room.Of(2).Need<MapGrid>().IsWalkable(tile, NavMap::Soldier)) << isAway;
            }
            EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue());
        };
        room.Of(2).Need<Commands>().Send(AddSoldierGroup{.configId = ArmyTables::Guards});
        runWithoutOwner();

        const TileIndex farm = room.Of(2).Need<MapController>().GetMapCenter() + TileIndex{8, 0};
        room.Of(2).Need<Commands>().Send(SetSoldierTarget{.soldierId = 0, .targetIndex = farm});
        run(60);
        room.Of(1).Need<Commands>().Send(AddBuilding{.configId = ArmyTables::Farm, .index = farm});
        runWithoutOwner();
    }
}

TEST(SoldierController, PeersAgreeAndNobodyChangesWhatIsNotHis) {
    ArmyTables tables({{"add_soldier_count", "unit,4"}});
    tables.Set<InGameBuffConfig>({{.id = 0, .buff_list = {0}}});
    TwoAllies room(tables);
    const auto send = [&](int player, auto command) {
        room.Of(player).Need<Commands>().Send(command);
        room.Run();
        EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue()) << command.RecordName();
    };
    const auto ink = [&](int player) { return room.Of(player).Need<ResourceModel>().GetResourceLeftByKey("ink"); };
    const auto& model = room.Of(2).Need<SoldierModel>();
    send(1, AddSoldierGroup{.configId = ArmyTables::Guards, .leaderNameId = -7});
    send(1, UnlockDefenceTower{.key = "tower"});

    send(2, UpgradeSoldierGroup{.groupId = 0});
    send(2, UpgradeDefenceTower{.key = "tower"});
    send(2, AddSoldierGroup{.configId = 99});
    send(2, UnlockDefenceTower{.key = "wall"});
    send(2, AddHeroBuff{.id = 9});
    send(2, AddHeroBuff{.target = "guard"});
    EXPECT_EQ(model.CountGroupsAndTowers(2), 0);
    EXPECT_TRUE(model.Data().in_game_buff_list.empty());
    send(2, AddSoldierGroup{.configId = ArmyTables::Guards});
    send(2, AddHeroBuff{.target = "all"});
    EXPECT_EQ(model.GetSoldierGroupById(1)->teamId, 0);
    EXPECT_EQ(model.GetPlayerSoldierList(1).size(), 2u);
    EXPECT_EQ(model.GetPlayerSoldierList(2).size(), 6u);

    const std::pair before = {ink(1), ink(2)};
    send(1, UpgradeSoldierGroup{.groupId = 0});
    send(1, UpgradeDefenceTower{.key = "tower"});
    EXPECT_EQ(ink(1), before.first - 2);
    EXPECT_EQ(ink(2), before.second);
    const TileIndex place = room.Of(1).Need<MapController>().GetMapCenter(1) + TileIndex{0, 6};
    send(1, AddBuilding{.configId = ArmyTables::Tower, .index = place});
    EXPECT_EQ(model.GetDefenceTowerDaoByKey("tower", 1)->chargeCount, 1);
}

}  // namespace soldier_controller_test

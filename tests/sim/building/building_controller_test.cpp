#include "sim/building/building_controller.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"
#include "sim/building/town_notes.h"
#include "sim/core/data_util.h"
#include "sim/data/rows/map_rows.h"
#include "sim/match/test_room.h"
#include "support/expected_log.h"

namespace building_controller_test {

using enum BuildingStateType;
using Tables = SmallTownTables;
using testing::ElementsAre;

TEST(BuildingController, BeginsWithARuinThatWaitsForThePlayer) {
    TestMatch match({}, {}, Tables().Finish());
    match.Start();
    match.Run(50);
    const BuildingDao& headquarter = *match.Need<BuildingModel>().GetHeadquarter(Everybody);
    EXPECT_EQ(match.Need<GameTimer>().CurrentTime(), Fix::Zero);
    EXPECT_TRUE(headquarter.damaged);

    Owner listener;
    std::vector<int> levels;
    match.Need<EventBus>().Listen<ON_HEADQUARTER_LEVEL_UP>(listener,
                                                           [&](const auto& level) { levels.push_back(level.Value); });
    match.Need<EventBus>().Dispatch<INIT_START_GAME>();
    match.Run(6);
    EXPECT_EQ(headquarter.building_state, REBUILDING);
    match.Run(15);  // Rebuilding a ruin takes half as long as a new building.
    EXPECT_FALSE(headquarter.damaged);
    EXPECT_EQ(match.Need<ResourceModel>().GetResourceLeftByKey("people"), 10);
    EXPECT_THAT(levels, ElementsAre(0));
    EXPECT_EQ(match.Need<DataUtil>().GetFloatByKey(HeadquarterRepairTimeKey, -1), 0);
}

TEST(BuildingController, APreparedTownHasItsWorkersAndRoads) {
    const TileIndex middle = SmallTown().Tile({0, 0});
    MatchSetup setup;
    setup.predefinedSave.emplace().BuildingPredefineData = {2, {{Tables::Hall2, middle}}};
    SmallTown town({}, setup);
    EXPECT_EQ(town.Need<BuildingController>().GetIdleWorkerCount(0), 3);
    EXPECT_EQ(std::ranges::count(town.buildings.Data().road_list, RoadStateType::BUILT, &RoadDao::state), 12);
}

TEST(BuildingController, WorkersTakeJobsInTheOrderOfTheQueue) {
    SmallTown town;
    auto& controller = town.Need<BuildingController>();
    for (const int x : {3, 6, 9, 12}) town.Build(Tables::House, {x, 0});
    EXPECT_EQ(controller.GetWorkerPriority(town.Tile({9, 0})), 2);
    town.Order(CutInLine{.index = town.Tile({12, 0})});
    town.Run(4);
    EXPECT_EQ(controller.GetIdleWorkerCount(0), 0);
    EXPECT_EQ(town.buildings.GetUnderConstructionBuildingCount(), 2);
    EXPECT_EQ(town.At({12, 0}).building_state, BUILDING);
    EXPECT_EQ(town.At({3, 0}).building_state, BUILDING);
    EXPECT_EQ(town.At({6, 0}).building_state, NOT_BUILDING);
    EXPECT_EQ(controller.GetWorkerPriority(town.Tile({9, 0})), 1);
    EXPECT_EQ(controller.GetWorkerPriority(town.Tile({3, 0})), -1) << "it has a worker";

    town.Run(10);
    EXPECT_GT(controller.GetWorkProgress(town.At({3, 0})), Fix(0.4));
    town.Run(12);
    EXPECT_EQ(town.At({3, 0}).building_state, BUILD_FINISHED);
    EXPECT_EQ(town.At({6, 0}).building_state, BUILDING);
    EXPECT_EQ(town.Left("people"), 20);
}

TEST(BuildingController, AnAllyWithAFreeWorkerTakesTheJobAtTheSharedHall) {
    constexpr int Players = 3;
    TestRoom room(GameMode::Cooperation, Players, Tables().Finish());
    const TileIndex hall = room.Of(1).Need<MapController>().GetMapCenter();
    for (int device = 1; device <= Players; ++device) {
        Match& match = room.Of(device);
        match.Start();
        const BuildingConfig& house = *match.Need<MatchTables>().Of(1).Get<BuildingConfig>().At(Tables::House);
        for (const int x : {3, 6, 9}) match.Need<BuildingLife>().Add(house, 1, hall + TileIndex{x, 0});
        match.Need<BuildingController>().UpgradeBuilding(*match.Need<BuildingModel>().GetBuildingDaoByIndex(hall));
        EXPECT_EQ(match.Need<BuildingController>().GetWorkerPriority(hall), 3);
    }
    const auto idleOnEachDevice = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) room.Run();
        std::vector<int> idle;
        for (int device = 1; device <= Players; ++device) {
            EXPECT_EQ(room.Of(device).Hash().SharedValue(), room.Of(1).Hash().SharedValue()) << device;
            for (int player = 1; player <= Players; ++player)
                idle.push_back(room.Of(device).Need<BuildingController>().GetIdleWorkerCount(player));
        }
        return idle;
    };
    EXPECT_THAT(idleOnEachDevice(7), ElementsAre(0, 1, 2, 0, 1, 2, 0, 1, 2));
    EXPECT_EQ(room.Of(1).Need<BuildingModel>().GetBuildingDaoByIndex(hall)->building_state, UPGRADING);
    EXPECT_THAT(idleOnEachDevice(25), ElementsAre(2, 3, 3, 2, 3, 3, 2, 3, 3)) << "the new hall brings another worker";
}

TEST(BuildingController, AnOpponentsWorkersStayAwayFromTheHall) {
    TestRoom room(GameMode::Battle, 2, Tables().Finish());
    for (const int player : {1, 2}) {
        Match& match = room.Of(player);
        match.Start();
        auto& controller = match.Need<BuildingController>();
        const BuildingConfig& house = *match.Need<MatchTables>().Of(player).Get<BuildingConfig>().At(Tables::House);
        BuildingDao& hall = *match.Need<BuildingModel>().GetHeadquarter(player);
        for (const int x : {3, 6}) match.Need<BuildingLife>().Add(house, player, hall.index + TileIndex{x, 0});
        controller.UpgradeBuilding(hall);
    }
    for (int frame = 0; frame < 7; ++frame) room.Run();
    for (const int player : {1, 2}) {
        const Match& match = room.Of(player);
        EXPECT_EQ(match.Need<BuildingController>().GetIdleWorkerCount(player), 0);
        EXPECT_EQ(match.Need<BuildingModel>().GetHeadquarter(player)->building_state, WAIT_UPGRADING) << player;
    }
}

TEST(BuildingController, UpgradesABuildingAndTellsOfIt) {
    SmallTown town;
    town.Put(Tables::House, {3, 0});
    Owner listener;
    std::vector<int> levels;
    town.Need<EventBus>().Listen<ON_BUILDING_FINISH>(listener, [&](const OnBuildingFinishArg& arg) {
        if (arg.IsUpgrade) levels.push_back(arg.configId);
    });
    town.Order(UpgradeBuildingList{.indexList = {town.Tile({3, 0}), town.Tile({0, 0})}});
    town.Run(30);
    EXPECT_THAT(levels, ElementsAre(Tables::Hall2, Tables::House2));
    EXPECT_EQ(town.At({3, 0}).config_id, Tables::House2);
    EXPECT_EQ(town.Left("people"), 29);
    EXPECT_EQ(town.Left("wood"), 100 - 20 - 50);
    EXPECT_EQ(town.Need<ResourceController>().GetResProductionSpeed("food"), 30 - 2);
    EXPECT_EQ(town.buildings.Data().headquarterLevel, 1);
    EXPECT_EQ(town.Need<BuildingController>().GetIdleWorkerCount(0), 3) << "the new hall brings another worker";
}

TEST(BuildingController, JobsThatEndTogetherEndInTheOrderOfTheirBuildingsWithUpgradesLast) {
    SmallTown town;
    town.buildings.Change().MaxWorkerCount = 3;
    Owner listener;
    std::vector<int> finished;
    town.Need<EventBus>().Listen<ON_BUILDING_FINISH>(listener,
                                                     [&](const auto& arg) { finished.push_back(arg.configId); });
    town.Order(UpgradeBuildingList{.indexList = {town.Tile({0, 0})}});
    town.Build(Tables::House, {4, 0});
    town.Build(Tables::Farm, {-6, 0});
    town.Order(CutInLine{.index = town.Tile({-6, 0})});
    town.Run(30);
    EXPECT_THAT(finished, ElementsAre(Tables::House, Tables::Farm, Tables::Hall2));
}

TEST(BuildingLife, TellsOfAChangeWhenItIsMade) {
    SmallTown town;
    Owner listener;
    std::vector<std::string> heard;
    const auto hear = [&](std::string event) {
        return [&, event](const BuildingArg&) {
            const BuildingDao* tower = town.Find({4, 0});
            heard.push_back(event + (!tower ? ", gone" : tower->working ? ", working" : ", idle"));
        };
    };
    town.Need<EventBus>().Listen<ON_ADD_BUILDING>(listener, hear("added"));
    town.Need<EventBus>().Listen<ON_BUILDING_FINISH>(listener, hear("finished"));
    town.Need<EventBus>().Listen<ON_REAL_REMOVE_BUILDING>(listener, hear("removed"));
    town.Build(Tables::Tower, {4, 0});
    town.Order(RemoveBuildingList{.indexList = {town.Tile({4, 0})}});
    EXPECT_THAT(heard, ElementsAre("finished, working", "added, working", "removed, gone"));
}

TEST(BuildingLife, TellsTheOtherTownsThatARemovedBuildingStopsWorking) {
    TestRoom room(GameMode::Battle, 2, Tables().Finish());
    Match& match = room.Of(1);
    auto& life = match.Need<BuildingLife>();
    const BuildingConfig& tower = *match.Need<MatchTables>().Of(1).Get<BuildingConfig>().At(Tables::Tower);
    life.Remove(life.Add(tower, 1, match.Need<MapController>().GetMapCenter() + TileIndex{6, 0}));
    for (int frame = 0; frame < 5; ++frame) room.Run();
    std::vector<SyncMessage> told;
    for (const FrameData& frame : room.Of(2).Record().frames) {
        for (const SyncCommand& command : frame.syncCommands) {
            if (command.message < SyncMessage::AddBattleCardToPlayingList) told.push_back(command.message);
        }
    }
    EXPECT_THAT(told, ElementsAre(BuildingAdded::Id, BuildingDamaged::Id, BuildingListRemoved::Id));
}

TEST(BuildingLife, NotesTheFirstHouseAndFarmAndTheLastFinishedFarm) {
    SmallTown town;
    const auto noted = [&](std::string_view key) { return town.Need<DataUtil>().GetFloatByKey(key, -1); };
    town.Need<GameTimer>().SkipToTime(100);
    for (const int y : {0, 6}) {
        town.Run(10);
        town.Put(Tables::House, {4, y});
        town.Run(10);
        town.Put(Tables::Farm, {-6, y});
    }
    EXPECT_NEAR(noted(FirstBuiltHouseTimeKey), 1, 0.01);
    EXPECT_NEAR(noted(FirstBuiltFarmTimeKey), 2, 0.01);
    EXPECT_NEAR(noted(FarmBuildFinishedGameTimeKey), 104, 0.01);
}

TEST(BuildingLife, RefundsBeforeTheCapacityFalls) {
    Tables tables;
    tables.buildings[Tables::Well].cap_config.capacity_modification_list = {{"wood", 100}};
    tables.Set<MapConfig>({{.custom_args = "rm_bd_res|0.5"}});
    SmallTown town(tables);
    town.Build(Tables::Well, {4, 0});
    town.Run(30);
    town.stock.OnMakeResourceModification({{"wood", 1000}});
    town.Order(RemoveBuildingList{.indexList = {town.Tile({4, 0})}});
    EXPECT_EQ(town.stock.GetResourceCapacity("wood"), 500);
    EXPECT_EQ(town.Left("wood"), 600) << "he may still spend it";
}

TEST(BuildingController, ClearsNaturalResourcesAway) {
    Tables tables;
    tables.Set<NrResourceConfig>({{.key = "rock",
                                   .remove_cost_res = "people",
                                   .remove_cost_num = -1,
                                   .remove_obtain_res = "wood",
                                   .remove_obtain_num = 8,
                                   .remove_time = 1,
                                   .terrain = TileType::STONE_RES}});
    SmallTown town(tables);
    const TileIndex rock = town.Tile({5, 5});
    town.Need<MapGrid>().terrain[rock] = TileType::STONE_RES;
    for (const TileIndex tile : {rock, rock, town.Tile({6, 5}), {-1, 4}})
        town.Need<Commands>().Send(RemoveNaturalResource{.index = tile});
    town.Run(8);
    EXPECT_EQ(town.Need<BuildingController>().GetIdleWorkerCount(0), 1);
    EXPECT_EQ(town.buildings.GetRemovingNrResourceCount(), 1);
    town.Run(12);
    EXPECT_EQ(town.Need<BuildingController>().GetIdleWorkerCount(0), 2);
    EXPECT_EQ(town.Need<MapGrid>().terrain[rock], TileType::LAND);
    EXPECT_EQ(town.Left("wood"), 108);
    EXPECT_EQ(town.Left("people"), 9);
}

TEST(BuildingController, AClearingWhoseResourceHasLeftTheTableIsDropped) {
    Tables tables;
    tables.Set<NrResourceConfig>(
        {{.key = "rock", .remove_obtain_res = "wood", .remove_time = 1, .terrain = TileType::STONE_RES}});
    SmallTown town(tables);
    const TileIndex rock = town.Tile({5, 5});
    town.Need<MapGrid>().terrain[rock] = TileType::STONE_RES;
    town.Order(RemoveNaturalResource{.index = rock});
    town.Run(8);
    ASSERT_EQ(town.buildings.GetRemovingNrResourceCount(), 1);

    tables.Set<NrResourceConfig>({});
    SmallTown resumed(tables, {}, town.Save());
    resumed.Run(20);
    EXPECT_EQ(resumed.buildings.GetRemovingNrResourceCount(), 0);
    EXPECT_EQ(resumed.Need<BuildingController>().GetIdleWorkerCount(0), 2);
}

// The save in a stranger's record can be damaged on purpose.
template <typename Change>
RunSave WithChangedTown(RunSave save, Change change) {
    BuildingModelDao town;
    ReadJson(*save.GetDocumentByKey("save.json", "building_model"), town);
    change(town);
    save.SaveByKey("save.json", "building_model", SavedText::Of(town));
    return save;
}

TEST(BuildingController, AClearingThatIsSavedTwiceEndsOnce) {
    Tables tables;
    tables.Set<NrResourceConfig>(
        {{.key = "rock", .remove_obtain_res = "wood", .remove_time = 1, .terrain = TileType::STONE_RES}});
    SmallTown town(tables);
    const TileIndex rock = town.Tile({5, 5});
    town.Need<MapModel>().AddNrResourceByIndex(rock, TileType::STONE_RES);
    town.Order(RemoveNaturalResource{.index = rock});
    town.Run(8);
    SmallTown resumed(tables, {}, WithChangedTown(town.Save(), [](BuildingModelDao& changed) {
                          auto& clearings = changed.to_remove_nr_resource_list;
                          ASSERT_EQ(clearings.size(), 1u);
                          clearings.push_back(RemovableNrResourceDao(clearings[0]));
                      }));
    resumed.Run(20);
    EXPECT_THAT(resumed.buildings.Data().to_remove_nr_resource_list, testing::IsEmpty());
}

TEST(BuildingModel, TakesOneOfTwoBuildingsThatAreSavedOnOneTile) {
    SmallTown town;
    town.Put(Tables::House, {5, 0});
    SmallTown resumed({}, {}, WithChangedTown(town.Save(), [](BuildingModelDao& changed) {
                          changed.building_dao_list.push_back(BuildingDao(changed.building_dao_list.back()));
                      }));
    EXPECT_EQ(resumed.buildings.GetBuildingList().size(), 2u);
}

TEST(BuildingModel, ABuildingThatHasLeftTheTableLeavesNoTrace) {
    Tables tables;
    GameBuffConfig haste = {.buff_key = "building_duration_rate", .param = "-0.5"};
    haste.OnAfterDeserialize();
    tables.Set<GameBuffConfig>({haste});
    BuildingConfig& well = tables.buildings[Tables::Well];
    well.res_config.resource_modification_list = {{"people", -1}};
    well.cap_config.capacity_modification_list = {{"wood", 100}};
    well.property_config.game_buffs = {0};
    tables.buildings[Tables::Farm].next = Tables::Well;
    SmallTown town(tables);
    const TileIndex farm = town.Put(Tables::Farm, {-6, 0}).index;
    const auto weights = town.Need<MapGrid>().weights[0].Values();
    const size_t roads = town.buildings.Data().road_list.size();
    town.Build(Tables::Well, {4, 0});
    town.Run(30);
    town.Order(UpgradeBuildingList{.indexList = {farm}});
    ASSERT_EQ(town.stock.GetResourceCapacity("wood"), 600);

    tables.buildings.pop_back();
    ExpectedLog expected("No such building any more");
    SmallTown resumed(tables, {}, town.Save());
    resumed.Run(150);
    EXPECT_TRUE(std::ranges::equal(resumed.Need<MapGrid>().weights[0].Values(), weights));
    EXPECT_EQ(resumed.buildings.Data().road_list.size(), roads);
    EXPECT_EQ(resumed.stock.GetResourceCapacity("wood"), 500);
    EXPECT_EQ(resumed.Left("people"), 10);
    EXPECT_THAT(resumed.Need<GameBuffController>().GetBuffList(), testing::IsEmpty());
    EXPECT_EQ(resumed.At({-6, 0}).building_state, BUILD_FINISHED) << "it has no next level any more";
}

TEST(BuildingModel, ADelayTakesBackWorkButNoMoreThanWasDone) {
    SmallTown town;
    town.Need<GameTimer>().SkipToTime(10);
    BuildingDao& hall = town.At({0, 0});
    town.buildings.DelayRebuildingTime(hall, 4);
    town.buildings.DelayBuildingRepairingTime(hall, 11);
    EXPECT_EQ(hall.rebuild_start_time, Fix(4));
    EXPECT_EQ(hall.repair_start_time, Fix(10));
}

TEST(BuildingModel, FindsTheProductionLinksOfABuilding) {
    Tables tables;
    tables.Set<ProductionLinkConfig>({{0, {"well", "house_0"}}, {1, {"house_0"}}, {2, {"well"}}});
    SmallTown town(tables);
    EXPECT_THAT(town.buildings.GetBuildingProductionLinkList(town.Config(Tables::Well)), ElementsAre(0, 2));
    EXPECT_THAT(town.buildings.GetBuildingProductionLinkList(town.Config(Tables::Farm)), testing::IsEmpty());
}

TEST(BuildingModel, TilesOfTwoBuildingsStayCovered) {
    Tables tables;
    tables.buildings[Tables::Farm].production_config.cover_width = 7;
    tables.buildings[Tables::Farm].production_config.cover_can_build = false;
    SmallTown town(tables);
    auto& grid = town.Need<MapGrid>();
    const TileIndex shared = town.Tile({10, 0});
    town.Put(Tables::Farm, {8, 0});
    const int16_t weight = grid.weights[0][shared];
    town.Put(Tables::Farm, {12, 0});
    town.Need<BuildingLife>().Remove(town.At({12, 0}));
    EXPECT_EQ(grid.coverCount[shared], 1);
    EXPECT_EQ(grid.weights[0][shared], weight);
    EXPECT_EQ(grid.coverCount[town.Tile({13, 0})], 0);
    EXPECT_EQ(grid.building[town.Tile({12, 0})], -1);
}

TEST(Roads, RunAroundBuildingsAndFollowThem) {
    SmallTown town;
    auto& grid = town.Need<MapGrid>();
    const auto roads = [&] { return std::ranges::count(grid.road.Values(), 0); };
    town.Run(20 * 10);
    EXPECT_EQ(roads(), 12);
    town.Put(Tables::House, {2, 0});  // On the road around the hall.
    EXPECT_EQ(roads(), 10);
    town.Run(20 * 10);
    EXPECT_EQ(roads(), 16);
    town.Need<BuildingLife>().Remove(town.At({2, 0}));
    town.Run(20 * 10);
    EXPECT_EQ(roads(), 12);
}

}  // namespace building_controller_test

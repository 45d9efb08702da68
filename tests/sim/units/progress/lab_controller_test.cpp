#include "sim/units/progress/lab_controller.h"

#include <gmock/gmock.h>

#include "sim/match/building_requests.h"
#include "sim/match/test_room.h"
#include "sim/units/progress/learning_town.h"

namespace lab_controller_test {

using Tables = LearningTables;
using testing::ElementsAre;

std::vector<int> IdsOf(const std::vector<const LabItemConfig*>& items) {
    std::vector<int> ids;
    for (const LabItemConfig* item : items) ids.push_back(item->id);
    return ids;
}
std::vector<int> Unlockable(const LabModel& lab) { return IdsOf(lab.GetUnlockableLabItemConfigs()); }

TEST(LabController, WhatADiscoveryNamesIsLockedUntilItIsMade) {
    LearningTown town;
    const BuffConfig farmBesideHouse = {.from_type = BuildingTypeType::FARM, .to_building = Tables::House};
    for (const bool isKnown : {false, true}) {
        EXPECT_EQ(town.Need<BuildingRequests>().AddBuilding(town.Config(Tables::Farm), town.Tile({6, 0})), isKnown);
        EXPECT_EQ(town.lab.IsResourceUnlocked("food"), isKnown);
        EXPECT_EQ(town.lab.IsBuffUnlocked(farmBesideHouse), isKnown);
        EXPECT_TRUE(town.lab.IsBuildingUnlocked("well") && town.lab.IsResourceUnlocked("wood"));
        town.Research("farming");
        EXPECT_EQ(town.Told<ON_UNLOCK_LAB_ITEM>(), 1);
    }
    town.Research("alchemy");
    EXPECT_THAT(Unlockable(town.lab), ElementsAre(Tables::Joinery));
    town.Research("joinery");
    EXPECT_THAT(Unlockable(town.lab), ElementsAre(Tables::Council));
}

TEST(LabController, KnowsWhatToDiscoverNextForALockedBuilding) {
    Tables tables;
    tables.Set<LabItemConfig>({{.id = 0, .key = "a"},
                               {.id = 1, .key = "b"},
                               {.id = 2, .key = "c", .prerequisites = "1"},
                               {.id = 3, .key = "d", .prerequisites = "(0|2)&2&4", .unlock_buildings = {"wall"}},
                               {.id = 4, .key = "e", .prerequisites = "3"}});
    LearningTown town(tables);
    const auto next = [&] { return IdsOf(town.lab.GetNextStepsTo("wall")); };
    EXPECT_THAT(next(), ElementsAre(0, 1)) << "a circle leads nowhere";
    EXPECT_THAT(IdsOf(town.lab.GetMissingStepsTo("wall")), ElementsAre(3, 0, 2, 4, 1));
    town.Research("b");
    EXPECT_THAT(next(), ElementsAre(0, 2));
    for (const char* key : {"c", "e"}) town.Research(key);
    EXPECT_THAT(next(), ElementsAre(3));
    town.Research("d");
    EXPECT_THAT(next(), ElementsAre());
}

TEST(LabController, ASavedRunKeepsItsResearchAlsoWhenTheTableHasGrown) {
    LearningTown town;
    town.Research("farming");
    EXPECT_FALSE(town.lab.IsBuildingUnlocked("tower"));
    town.Order(UnlockDefenceTower{.key = "tower"});

    Tables grown;
    std::vector<LabItemConfig> items = grown.Get<LabItemConfig>().Rows();
    items.push_back({.id = 3, .key = "walls", .unlock_buildings = {"wall"}});
    grown.Set(items);
    const LearningTown resumed(grown, {}, town.Save());
    EXPECT_TRUE(resumed.lab.IsBuildingUnlocked("farmland_0") && resumed.lab.IsBuildingUnlocked("tower"));
    EXPECT_THAT(Unlockable(resumed.lab), ElementsAre(Tables::Joinery, 3));
}

TEST(LabController, TheHeadquartersWaitsForTheResearchOfAllPlayers) {
    TestRoom room(GameMode::Cooperation, 2, Tables().Finish());
    for (const int player : {1, 2}) room.Of(player).Start();
    for (const int player : {1, 2}) {
        EXPECT_FALSE(room.Of(1).Need<LabController>().IsAllPlayerUnlockHeadquarter());
        room.Of(player).Need<Commands>().Send(UnlockLab{.key = "headquarter_council"});
        room.Run();
        EXPECT_EQ(room.Of(2).Need<LabModel>().IsLabItemUnlocked(Tables::Council), player == 2);
        EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue());
    }
    EXPECT_TRUE(room.Of(1).Need<LabController>().IsAllPlayerUnlockHeadquarter());
    room.Of(1).Need<BuildingLife>().FinishUpgrade(*room.Of(1).Need<BuildingModel>().GetHeadquarter(1));
    EXPECT_FALSE(room.Of(1).Need<LabController>().IsAllPlayerUnlockHeadquarter()) << "that has used it up";
}

TEST(LabController, TheHeadquartersDoesNotWaitForAPlayerWhoHasLeft) {
    Tables tables;
    tables.Change<Parameters>([](Parameters& parameters) { parameters.MATCH_ROOM_LOSE_TIME = 20; });
    TestRoom room(GameMode::Cooperation, 3, tables.Finish());
    for (const int player : {1, 2, 3}) room.Of(player).Start();
    for (const int player : {1, 2}) room.Of(player).Need<Commands>().Send(UnlockLab{.key = "headquarter_council"});
    room.SetConnected(3, false);
    const auto mayRise = [&](int player) {
        return room.Of(player).Need<LabController>().IsAllPlayerUnlockHeadquarter();
    };
    for (int frame = 0; frame < 150; ++frame) room.Run();
    EXPECT_FALSE(mayRise(1)) << "the third may come back";
    for (int frame = 0; frame < 100; ++frame) room.Run();
    EXPECT_TRUE(mayRise(1) && mayRise(2));

    room.SetConnected(3, true);
    for (int frame = 0; frame < 20; ++frame) room.Run();
    EXPECT_FALSE(mayRise(1)) << "and has";
}

TEST(LabController, AMapMadeByHandMayKnowSomethingAlready) {
    MatchSetup setup;
    setup.predefinedSave.emplace().LabPredefineData = LabPredefine{{Tables::Farming, 99}};
    EXPECT_THAT(Unlockable(LearningTown(Tables(), setup).lab), ElementsAre(Tables::Joinery));
}

TEST(LabController, LabsThatWorkYieldEveryTwentySeconds) {
    LearningTown town;
    EXPECT_FALSE(town.Need<LabController>().IsLabAvailable());
    for (const int x : {4, 8}) town.Put(Tables::Well, {x, 0});
    EXPECT_TRUE(town.Need<LabController>().IsLabAvailable());
    town.Run(200);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(0));
    town.Run(1);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(10));
    EXPECT_EQ(town.Told<GENERATE_EXP_ICON_ON_BUILDING>(), 2);
    town.Need<BuildingLife>().Ruin(town.At({4, 0}));
    EXPECT_EQ(town.Need<LabController>().GetCurrentResearchPointSpeed(), 5);
}

}  // namespace lab_controller_test

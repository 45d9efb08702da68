#include "view/building/buildings.h"

#include <gtest/gtest.h>

#include <cstring>

#include "sim/building/building_events.h"
#include "sim/commands/commands.h"
#include "sim/core/data_util.h"
#include "sim/match/match_view.h"
#include "view/building/building_selection.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"

namespace buildings_test {

// The number of scaffold pieces around a storehouse of the first level: two layers of four.
constexpr size_t FullScaffold = 8;

TEST(Buildings, ASiteGrowsIntoABuilding) {
    TestTownScene town;
    const BuildingDao& house = town.Add("storehouse_0", {6, 0}, false);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("rail_2x"), 1);
    EXPECT_EQ(town.Count("storehouse_0"), 0);

    while (town.controller.GetWorkProgress(house) < Fix::Half) town.Frame();
    town.Seconds(0.1);
    EXPECT_EQ(town.Count("scaffold_1x"), size_t(0.5 * 1.1 * FullScaffold));
    EXPECT_EQ(town.Count("storehouse_0"), 0);

    while (town.controller.GetWorkProgress(house) < Fix(0.95)) town.Frame();
    EXPECT_EQ(town.Count("scaffold_1x"), FullScaffold);
    EXPECT_EQ(town.Count("storehouse_0"), 1) << "it rises out of the full scaffold";

    town.Seconds(3);
    EXPECT_EQ(house.building_state, BuildingStateType::BUILD_FINISHED);
    EXPECT_EQ(town.Count("scaffold_1x") + town.Count("rail_2x"), 0);
    EXPECT_EQ(town.Count("storehouse_0"), 1);
}

TEST(Buildings, ShowWhatTheRecordsSay) {
    TestTownScene town;
    BuildingDao& house = town.Add("house_0", {6, 0});
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_0"), 1);

    town.controller.UpgradeBuilding(house);
    town.Seconds(1);
    EXPECT_EQ(town.Count("house_0"), 1) << "the old level stands until the new one is ready";
    town.life.FinishUpgrade(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_0"), 0);
    EXPECT_EQ(town.Count("house_1"), 1);

    town.life.Ruin(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_1"), 0);
    EXPECT_EQ(town.Count("building_damaged_x2"), 1);
    town.life.Recover(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_1"), 1);
    EXPECT_EQ(town.Count("building_damaged_x2"), 0);

    town.life.Remove(house);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("house_1"), 0);
}

TEST(Buildings, AreThereForWhoeverHearsTheCueAlsoWhileThePlayerPlaces) {
    TestTownScene town;
    auto& shown = town.Scene().Need<Buildings>();
    std::vector<int> widths;
    const Owner finger;
    town.Scene().Need<EventBus>().Listen<ON_ADD_BUILDING>(finger, [&](const BuildingArg& added) {
        const Building* building = shown.Find(added.index);
        widths.push_back(building ? building->GetBuildingWidth() : 0);
    });
    town.Scene().Need<MatchView>().LockPause(true);
    town.Frames(2);

    town.Add("wall_0", {6, 0});
    town.Frame();
    town.Add("wall_0", {7, 0});
    town.Frame();
    EXPECT_EQ(town.Count("wall_0_1"), 2) << "they have joined, too";

    BuildingDao& passing = town.Add("house_0", {-6, 0});
    const TileIndex tile = passing.index;
    town.life.Remove(passing);
    town.Frame();
    EXPECT_EQ(shown.Find(tile), nullptr);
    EXPECT_EQ(widths, (std::vector{1, 1, 2}));
}

TEST(Buildings, ASuccessorInTheSameFrameKeepsNothingOfTheOneBefore) {
    TestTownScene town;
    auto& shown = town.Scene().Need<Buildings>();
    auto& selection = town.Scene().Get<BuildingSelection>();
    BuildingDao& wall = town.Add("wall_0", {6, 0});
    const TileIndex tile = wall.index;
    town.Frame();
    selection.Select(shown.Find(tile));

    town.life.Remove(wall);
    town.life.Remove(town.Add("house_0", {6, 0}));
    town.Add("arrow_tower", {6, 0});
    town.Add("arrow_tower", {6, 4});
    town.Frame();
    const Box successor = shown.Find(tile)->Collider(), other = shown.Find(tile + TileIndex{0, 4})->Collider();
    EXPECT_EQ(successor.size, other.size);
    EXPECT_EQ(successor.center + (Vector3{0, 0, 4}), other.center);
    EXPECT_EQ(selection.Selected(), nullptr);
}

TEST(Buildings, KeepUpWithFramesThatAreCaughtUp) {
    TestTownScene town;
    town.Seconds(2);
    BuildingDao& doomed = town.Add("house_0", {-6, 0});
    town.Seconds(2);
    auto& frames = town.match.Need<FrameSyncService>();
    LocalServer& server = town.Scene().Need<HostedMatch>().server;
    for (int ahead = 0; ahead < 100; ++ahead) {
        server.Update(0.1);
        server.Deliver(frames);
    }
    town.life.Remove(doomed);
    town.life.FinishUpgrade(town.Add("house_0", {6, 0}));
    town.Frame();
    ASSERT_TRUE(frames.IsCatchingFrame());
    EXPECT_EQ(town.Count("house_0"), 0);
    ASSERT_EQ(town.Count("house_1"), 1);
    EXPECT_EQ(town.Count("particle_chip"), 0) << "without any show";
}

TEST(Buildings, ALoadedRunShowsItsTownAtOnceAndWithoutAdo) {
    TestTownScene before;
    before.Add("house_0", {-6, 0});
    before.life.Ruin(before.Add("house_1", {-6, 4}));
    const BuildingDao& site = before.Add("storehouse_0", {6, 0}, false);
    while (before.controller.GetWorkProgress(site) < Fix::Half) before.Frame();

    TestMatchScene after({.save = before.match.Save()});
    after.Frame();
    EXPECT_EQ(CountShown(after, "house_0"), 1);
    EXPECT_EQ(CountShown(after, "building_damaged_x2"), 1);
    EXPECT_EQ(CountShown(after, "scaffold_1x"), size_t(0.5 * 1.1 * FullScaffold));
    EXPECT_EQ(CountShown(after, "particle_chip") + CountShown(after, "particle_spark"), 0);
}

// The current height of a building of 2 by 2 tiles, as a share of its full height.
float GrowthOf(TestTownScene& town, const std::string& model) {
    const Mesh* mesh = &town.app.Need<Models>().Get(model).parts[0].mesh;
    DrawList list;
    town.Scene().Need<EventBus>().Dispatch<ON_DRAW>(list);
    BatchList batches;
    batches.Build(list, Pass::Opaque, Matrix4::Orthographic(2000, 2000, -2000, 2000));
    const auto batch = std::ranges::find(batches.Batches(), mesh, &Batch::mesh);
    Matrix4 place;
    std::memcpy(&place, &batches.Data()[batches.Inputs(*batch).front().offset], sizeof place);
    return place.Direction({0, 1, 0}).y / 0.85f;
}

TEST(Buildings, SpringUpInACloudWhenAddedOrUpgraded) {
    TestTownScene town;
    town.Seconds(3);
    const auto expectSpringsUp = [&](const std::string& model) {
        SCOPED_TRACE(model);
        town.Frame();
        EXPECT_LT(GrowthOf(town, model), 0.1f);
        town.Frames(3);
        EXPECT_GT(town.Count("particle_chip"), 0);
        town.Seconds(3);
        EXPECT_NEAR(GrowthOf(town, model), 1, 0.001f);
    };
    // The test uses a storehouse, because a house also wobbles whenever a citizen enters.
    BuildingDao& storehouse = town.Add("storehouse_0", {6, 0});
    ASSERT_FALSE(storehouse.config->walkable);
    expectSpringsUp("storehouse_0");
    town.life.FinishUpgrade(storehouse);
    expectSpringsUp("storehouse_1");
}

TEST(Buildings, OnlyWhatWasBegunGoesInDust) {
    TestTownScene town;
    town.life.Ruin(town.Add("house_0", {6, 0}));
    town.life.Ruin(*town.buildings.GetHeadquarter(Everybody));  // Otherwise its smoke would count as dust.
    town.buildings.Change().MaxWorkerCount = 0;
    town.Add("house_0", {-6, 0}, false);
    const auto dustOfRemoving = [&](TileIndex offset) {
        town.Seconds(5);
        town.life.Remove(
            *town.buildings.GetBuildingDaoByIndex(town.buildings.GetHeadquarter(Everybody)->index + offset));
        town.Frames(4);
        return town.Count("particle_puff");
    };
    town.Seconds(10);  // The fog around the houses has to blow away first.
    EXPECT_EQ(dustOfRemoving({-6, 0}), 0);
    EXPECT_GT(dustOfRemoving({6, 0}), 0);
}

TEST(Buildings, ABuilderComesForMoreThanFiveSeconds) {
    enum class Job { Build, Upgrade, Rebuild };
    const struct {
        const char* key;
        Job job;
        size_t builders;
    } Cases[] = {
        {"logging_camp_0", Job::Build, 0}, {"storehouse_0", Job::Build, 1},   {"house_0", Job::Upgrade, 0},
        {"house_1", Job::Upgrade, 1},      {"storehouse_2", Job::Rebuild, 0}, {"library_2", Job::Rebuild, 1},
    };
    TestTownScene town;
    for (const auto& [key, job, builders] : Cases) {
        BuildingDao& building = town.Add(key, {0, -5}, job != Job::Build);
        if (job == Job::Upgrade) town.controller.UpgradeBuilding(building);
        if (job == Job::Rebuild) {
            town.life.Ruin(building);
            town.controller.RepairBuilding(building);
        }
        town.Seconds(1);
        EXPECT_EQ(town.Count("labor_builder"), builders) << key;
        town.life.Remove(building);
        town.Seconds(10);
    }
}

TEST(Buildings, ATowerAtItsLastLevelHasAModelOfItsOwn) {
    TestTownScene town;
    auto& commands = town.match.Need<Commands>();
    commands.Send(UnlockDefenceTower{.key = "catapult"});
    commands.Send(UpgradeDefenceTower{.key = "catapult"});
    town.Add("catapult", {6, 0});
    town.Add("beacon", {-6, 0});
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("catapult"), 1);
    commands.Send(UpgradeDefenceTower{.key = "catapult"});
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("catapult"), 0);
    EXPECT_EQ(town.Count("catapult_final"), 1);
    EXPECT_EQ(town.Count("beacon"), 1);
}

TEST(Buildings, ThoseOfOtherPlayersLookDifferent) {
    TestTownScene town({.players = {{.PlayerId = 1}, {.PlayerId = 2}}, .localPlayerId = 1, .seed = 1});
    town.Add("house_0", {6, 0}, true, 1);
    town.Add("house_0", {6, 3}, true, 1);
    town.Add("house_0", {-6, 0}, true, 2);
    town.Seconds(0.2);
    const Mesh* house = &town.app.Need<Models>().Get("house_0").parts[0].mesh;
    std::map<float, size_t> byMark;
    ForEachBatch(town, [&](const Batch& batch) {
        if (batch.mesh == house) byMark[batch.material->Number("_BelongToOtherPlayer")] += batch.count;
    });
    EXPECT_EQ(byMark, (std::map<float, size_t>{{0, 2}, {1, 1}}));
}

TEST(Buildings, ATapOnTheRoofChoosesTheOneInFront) {
    TestTownScene town;
    const TileIndex front = town.Add("house_2", {6, 0}).index;
    town.Add("house_0", {6, 2});
    town.Seconds(0.2);
    auto& camera = town.Scene().Need<CameraHolder>();
    const auto tap = [&](Vector3 place) {
        const Vector3 pixel = town.Scene().Get<CameraUtil>().WorldToScreenPoint(place);
        town.Touch(0, TouchPhase::Began, {pixel.x, pixel.y});
        town.Touch(0, TouchPhase::Ended, {pixel.x, pixel.y});
        town.Seconds(0.5);
    };
    const Vector3 middle = town.Scene().Need<Buildings>().Find(front)->Collider().center;
    const auto looksAtIt = [&] { return Distance(camera.GetObject().Position(), {middle.x, 1, middle.z}) < 0.01f; };
    tap(middle + Vector3{0, 1, 0});
    EXPECT_TRUE(looksAtIt());

    camera.ForcedCameraFocusOn(middle + Vector3{2, 0, 0}, false);
    town.Frames(2);
    tap(middle);
    EXPECT_FALSE(looksAtIt()) << "it is chosen already";
    tap(middle + Vector3{5, 0, 0});
    tap(middle);
    EXPECT_TRUE(looksAtIt());
}

TEST(Buildings, CrazyModeIsNotedAndChangesNoRule) {
    TestTownScene town;
    const TileIndex tile = town.Add("house_0", {6, 0}).index;
    town.Seconds(1.5);
    const uint64_t hash = town.match.Hash().FullValue();
    Building& house = *town.Scene().Need<Buildings>().Find(tile);
    house.EnterCrazyMode();
    EXPECT_TRUE(house.IsInCrazyMode());
    const std::string key = std::to_string(tile.y * 1000 + tile.x) + "CRAZY_MODE_START_TIME";
    EXPECT_EQ(town.match.Need<DataUtil>().GetIntegerByKey(key, 0), 2);
    EXPECT_EQ(town.match.Hash().FullValue(), hash);
}

TEST(Buildings, WallsJoin) {
    TestTownScene town;
    for (const TileIndex tile : {TileIndex{6, 0}, {7, 0}, {8, 0}, {8, 1}}) town.Add("wall_0", tile);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("wall_0_1"), 2) << "the ends";
    EXPECT_EQ(town.Count("wall_0_2"), 1);
    EXPECT_EQ(town.Count("wall_0_3"), 1);
    town.Add("wall_0", {9, 0});
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("wall_0_4"), 1) << "the corner has become a fork";
}

TEST(Buildings, FieldsLieAroundAFarmWhileItWorks) {
    TestTownScene town;
    BuildingDao& farm = town.Add("farmland_0", {0, -8});
    const int width = farm.config->production_config.cover_width;
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(farm.index, width))
        town.match.Need<MapGrid>().terrain[tile] = TileType::STONE;
    town.Seconds(0.2);
    const size_t fields = town.Count("farmland");
    EXPECT_EQ(fields, size_t(width * width - farm.config->width * farm.config->width)) << "also on the rocks";
    town.Add("wall_0", {2, -8});
    EXPECT_EQ(town.Count("farmland"), fields - 1) << "a wall across the field";
    town.life.Ruin(farm);
    town.Seconds(0.2);
    EXPECT_EQ(town.Count("farmland"), 0);
}

}  // namespace buildings_test

#include "sim/units/progress/level_up_controller.h"

#include <gmock/gmock.h>

#include "sim/ecs/enemies/kill_rewards.h"
#include "sim/match/test_room.h"
#include "sim/units/progress/learning_town.h"
#include "sim/units/progress/level_tasks.h"

namespace level_up_controller_test {

using Tables = LearningTables;
using testing::ElementsAre;

TEST(LevelUpController, BuildingsBringExperienceAndTakeItBack) {
    Tables tables;
    tables.Set<BuffConfig>(
        {{.gain_exp = 2, .from_type = BuildingTypeType::LIVING, .to_type = BuildingTypeType::LIVING}});
    LearningTown town(tables);
    auto& life = town.Need<BuildingLife>();
    BuildingDao& first = town.Put(Tables::House, {4, 0});
    BuildingDao& second = town.Put(Tables::House, {6, 0});
    EXPECT_EQ(town.levels.CurrentExp(), Fix(3 + 3 + 4));
    life.FinishUpgrade(first);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(10 + 3 + 4));

    life.Ruin(second);
    EXPECT_NEAR(float(town.levels.GetDamagedExpRatio()), 3 / 17.0, 0.001);
    life.Remove(second);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(10));
    EXPECT_EQ(town.levels.GetDamagedExpRatio(), Fix(0)) << "a ruin that is gone does not count";

    life.Remove(life.Add(town.Config(Tables::House), LocalPlayer, town.Tile({-6, 0})));
    EXPECT_EQ(town.levels.CurrentExp(), Fix(10)) << "it was never finished";
    town.Earn(-8);
    life.Remove(first);
    EXPECT_EQ(town.levels.CurrentExp(), Fix(0));
}

TEST(LevelUpController, PlayersLearnEachOthersTotals) {
    TestRoom room(GameMode::Cooperation, 2, Tables().Finish());
    for (const int player : {1, 2}) room.Of(player).Start();
    auto& levels = room.Of(2).Need<LevelUpModel>();
    for (int level = 0; level < 3; ++level) levels.GuideAddOneLevel();
    levels.AddExp(7);
    for (int tick = 0; tick < 5; ++tick) room.Run();
    const auto all = ElementsAre(testing::FieldsAre(1, 0), testing::FieldsAre(2, 100 + 200 + 200 + 7));
    EXPECT_THAT(room.Of(1).Need<LevelUpModel>().GetPlayerExpList(), all);
    room.Rejoin(1).Start();
    room.Run();
    EXPECT_THAT(room.Of(1).Need<LevelUpModel>().GetPlayerExpList(), all) << "also what was told while he was away";
    EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue());
}

Tables WithTasks() {
    Tables tables;
    tables.Set<TaskConfig>({
        {.id = 7,
         .key = "kills",
         .priority = 9,
         .prerequisite = "3",
         .lambda = "check_enemy_dead_count",
         .complete_count = 5,
         .reward_exp = 8},
        {.id = 3,
         .key = "building_farms",
         .priority = 5,
         .lambda = "check_building_count",
         .lambda_arg_0 = Tables::Farm,
         .lambda_arg_1 = 2,
         .complete_count = 2,
         .reward_resource_keys = {"ink"},
         .reward_resource_counts = {10}},
        {.id = 1, .key = "nonsense", .priority = 5, .lambda = "unknown", .reward_exp = 100},
    });
    return tables;
}

TEST(LevelTasks, FollowEachOtherAndPayOnce) {
    LearningTown town(WithTasks());
    const TaskLine& line = town.Need<LevelTasks>().GetTaskLine();
    town.Put(Tables::Farm, {6, 0});
    town.Need<BuildingLife>().Ruin(town.Put(Tables::Farm, {-6, 0}));
    town.Run(6);
    EXPECT_EQ(line, (TaskLine{.visible = true, .taskId = 3, .count = 1}));

    town.Put(Tables::Farm, {0, 6});
    town.Need<EventBus>().Ask<ADD_KILL_COUNT>({4});
    town.Run(18);
    EXPECT_EQ(line, (TaskLine{.visible = true, .taskId = 7, .count = 4}));

    LearningTown resumed(WithTasks(), {}, town.Save());
    resumed.Need<EventBus>().Ask<ADD_KILL_COUNT>({1});
    resumed.Run(30);
    EXPECT_THAT(resumed.levels.Data().taskFinishedList, ElementsAre(3, 7, 1));
    EXPECT_FALSE(resumed.Need<LevelTasks>().GetTaskLine().visible);
    EXPECT_EQ(resumed.Left("ink"), 60);
    EXPECT_EQ(resumed.levels.CurrentExp(), Fix(8));
}

TEST(LevelTasks, AnUpgradedBuildingCountsToo) {
    LearningTown town(WithTasks());
    BuildingDao& farm = town.Put(Tables::Farm, {6, 0});
    town.Put(Tables::Farm2, {0, 6});
    town.Order(UpgradeBuildingList{.indexList = {farm.index}});
    town.Run(6);
    ASSERT_EQ(farm.building_state, BuildingStateType::UPGRADING);
    EXPECT_THAT(town.levels.Data().taskFinishedList, ElementsAre(3));
}

TEST(LevelTasks, ALessonHasNone) {
    LearningTown town(WithTasks(), {.lesson = {.inLesson = true}});
    town.Run(10);
    EXPECT_EQ(town.levels.GetCurrentTask(), -1);
}

}  // namespace level_up_controller_test

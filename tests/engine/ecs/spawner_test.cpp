#include "engine/ecs/spawner.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"

namespace spawner_test {

TEST(Spawner, CopiesTemplatesByPlaceAndName) {
    std::vector<std::string> log;
    LogTap tap([&](LogLevel, std::string_view line) { log.emplace_back(line); });
    JobWorkers workers(1);
    World world(workers);
    Spawner trees(world);
    trees.AddTemplate("oak", world.CreateTemplate(10));
    trees.AddTemplate("elm", world.CreateTemplate(20));
    trees.AddTemplate("oak", world.CreateTemplate(30));
    EXPECT_THAT(log, testing::ElementsAre("存在同名Prefab: oak"));

    EXPECT_EQ(world.Get<int>(trees.Spawn("oak")), 10);
    EXPECT_EQ(world.Get<int>(trees.Spawn(trees.GetPrefabIndex("elm"))), 20);
    EXPECT_EQ(world.Get<int>(trees.Spawn(2)), 30);

    EXPECT_FALSE(world.Exists(trees.Spawn("fir")));
    EXPECT_FALSE(world.Exists(trees.Spawn(-1)));
    EXPECT_EQ(log.size(), 3u);
}

}  // namespace spawner_test

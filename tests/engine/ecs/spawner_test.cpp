#include "engine/ecs/spawner.h"

#include <gmock/gmock.h>

#include "support/expected_log.h"

namespace spawner_test {

TEST(Spawner, CopiesTemplatesByPlaceAndName) {
    const ExpectedLog log("oak");
    JobWorkers workers(1);
    World world(workers);
    Spawner trees(world);
    trees.AddTemplate("oak", world.CreateTemplate(10));
    trees.AddTemplate("elm", world.CreateTemplate(20));
    trees.AddTemplate("oak", world.CreateTemplate(30));
    EXPECT_THAT(log.Lines(), testing::ElementsAre("存在同名Prefab: oak"));

    EXPECT_EQ(world.Get<int>(trees.Spawn("oak")), 10);
    EXPECT_EQ(world.Get<int>(trees.Spawn(trees.GetPrefabIndex("elm"))), 20);
    EXPECT_EQ(world.Get<int>(trees.Spawn(2)), 30);

    const ExpectedLog unknown("no template");
    EXPECT_FALSE(world.Exists(trees.Spawn("fir")));
    EXPECT_FALSE(world.Exists(trees.Spawn(-1)));
    EXPECT_EQ(unknown.Lines().size(), 2u);
}

}  // namespace spawner_test

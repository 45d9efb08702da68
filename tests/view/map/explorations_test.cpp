#include <gtest/gtest.h>

#include "sim/commands/commands.h"
#include "sim/map/map_controller.h"
#include "view/test_town.h"

namespace explorations_test {

TEST(Explorations, AreSeenWhileTheyLast) {
    TestTownScene town;
    const TileIndex center = town.match.Need<MapController>().GetMapCenter();
    UnlockTileList command{.key = "default"};
    ForEachTile(10, [&](TileIndex offset) { command.indexList.push_back(center + TileIndex{25, 0} + offset); });
    EXPECT_EQ(town.Count("TestFogSearcher"), 0);

    ASSERT_TRUE(town.match.Need<Commands>().Send(command));
    town.Seconds(1);
    EXPECT_EQ(town.Count("TestFogSearcher"), 1);
    town.Seconds(5);
    EXPECT_EQ(town.Count("TestFogSearcher"), 0);
}

}  // namespace explorations_test

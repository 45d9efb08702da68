#include <gtest/gtest.h>

#include "engine/routine/routines.h"
#include "sim/commands/commands.h"
#include "sim/map/map_controller.h"
#include "view/map/fog_search_line.h"
#include "view/test_town_scene.h"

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

TEST(FogSearchLine, GrowsPointByPoint) {
    TestMatchScene game;
    FogSearchLine line(game.Scene());
    const auto pointsDrawn = [&] {
        size_t points = 0;
        ForEachBatch(game, [&](const Batch& batch) {
            if (batch.material->Shader() == "line") points += batch.mesh->Data().vertices.size() / 2;
        });
        return points;
    };
    game.app.Need<Routines>().Start(line, line.DelayDrawLine({{0, 1, 0}, {0, 1, 1}, {1, 1, 1}, {1, 1, 0}}));
    for (const size_t points : {0, 2, 3, 4, 4}) {
        EXPECT_EQ(pointsDrawn(), points);
        game.Frame({}, 0.06);
    }
}

}  // namespace explorations_test

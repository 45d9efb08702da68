/*
 * Checks the small map at two levels: the grid of cell types behind it, and the widget that draws
 * it in a running test match. The cell tests change the land or add units and then ask a collector
 * owned by the fixture for one cell, so they need no frames to pass. The widget tests act through
 * taps and waits on the scene, then compare positions on the picture, on the screen and in the
 * world. The fixture's members share one match, so whatever a test writes into the land or spawns
 * is seen by both levels.
 */
#include "view/hud/map/mini_map.h"

#include <gmock/gmock.h>

#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/map/map_controller.h"
#include "view/guide/guide_events.h"
#include "view/test_game.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace mini_map_test {

using enum MiniMapCellType;

// The members depend on each other from top to bottom: the match comes from the game, the land
// from the match, and the open corner from the middle. C++ initialises them in the order of
// declaration, so reordering them would read members that do not exist yet. The constructor body
// runs last and can use them all.
struct SmallMap : testing::Test {
    SmallMap() {
        for (int x = 0; x < 9; ++x) {
            for (int y = 0; y < 9; ++y) land.state[open + TileIndex{x, y}] = TileState::Unlocked;
        }
    }

    // Refreshes before every read, so a test sees its latest change at once. The cells lie row by
    // row: with a map width of 100, tile (3, 2) would be cell 203.
    MiniMapCellType CellAt(TileIndex tile) {
        cells.Refresh();
        return cells.MiniMapCells()[size_t(tile.y * cells.MapWidth() + tile.x)];
    }

    TestMatchScene game;
    Match& match = game.GetMatch();
    MapGrid& land = match.Need<MapGrid>();
    MiniMapCollectSystem cells{game.Scene().Need<MatchView>()};
    const TileIndex middle = match.Need<MapController>().GetMapCenter();
    const TileIndex open = middle + TileIndex{10, 10};  // A corner of a square of 9 by 9 unlocked tiles.
};

TEST_F(SmallMap, ShowsTheLandThatIsKnown) {
    EXPECT_EQ(CellAt(open - TileIndex{1, 0}), OUTER);
    EXPECT_EQ(CellAt(middle), HEADQUARTER);

    // The rim tile has locked land to its left, while the other tile has unlocked tiles all around
    // it. Both are water, so the different results show that the edge outranks the terrain.
    const TileIndex rim = open + TileIndex{0, 4}, inside = rim + TileIndex{1, 0};
    land.terrain[rim] = land.terrain[inside] = TileType::WATER;
    EXPECT_EQ(CellAt(rim), EDGE);
    EXPECT_EQ(CellAt(inside), OBSTACLE);
    land.terrain[inside] = TileType::AURA;
    EXPECT_EQ(CellAt(inside), AURA);
}

// If there are several things on a tile, the map shows the most important one.
TEST_F(SmallMap, ShowsWallsAndArmies) {
    const auto& rows = game.app.Need<Configurator>();
    const TileIndex wall = open + TileIndex{2, 2}, enemy = open + TileIndex{6, 6};
    land.terrain[wall] = TileType::LAND;
    BuildingDao& piece = match.Need<BuildingLife>().Add(*rows.Get<BuildingConfig>().Find("wall_0"), Everybody, wall);
    // A wall under construction still counts as plain inner land; it appears as a wall only once
    // it is finished.
    EXPECT_EQ(CellAt(wall), INNER);
    match.Need<BuildingLife>().Finish(piece);
    EXPECT_EQ(CellAt(wall), WALL);

    auto& spawner = match.Need<EnemySpawnerSystem>();
    // Takes the first row of the enemy table whose elite flag matches. The result is used without
    // a check, so the table must hold both kinds.
    const auto spawn = [&](bool elite, Vector3d place) {
        const auto kind = std::ranges::find(rows.Get<EnemyConfig>(), elite, &EnemyConfig::elite_enemy);
        spawner.SpawnEnemyById({.EnemyId = kind->id, .Position = place});
    };
    spawn(false, {enemy.x - Fix::Half, 1, enemy.y});  // Halves are rounded up.
    EXPECT_EQ(CellAt(enemy), ENEMY);
    spawn(true, {enemy.x, 1, enemy.y});
    EXPECT_EQ(CellAt(enemy), ELITE_ENEMY);
    spawn(false, {wall.x, 1, wall.y});
    EXPECT_EQ(CellAt(wall), ENEMY);
    spawn(false, {-3, 1, 500});  // Off the map.
    cells.Refresh();

    // By now the tile holds an ordinary and an elite enemy, so the soldier must outrank both. With
    // x at 66, an enemy at 65.5 counts for tile 66, and so does a soldier at 66.9, which rounding
    // would move to 67.
    match.Need<SoldierBehaviourSystem>().SpawnSoldier(
        {.soldierId = 1, .playerId = match.Need<MatchSetup>().localPlayerId, .key = "gatekeeper_lv1", .health = 10},
        {enemy.x + Fix(0.9), 1, enemy.y});  // The fraction is cut off.
    EXPECT_EQ(CellAt(enemy), SOLDIER);
}

TEST_F(SmallMap, MarksTheBosses) {
    auto& map = *game.Named("minMapContainer").Get<MiniMap>();
    const auto marks = [&] { return map.renderImage->GetObject().ChildCount(); };
    const int before = marks();
    match.Need<EnemySpawnerSystem>().GenerateLogicOnlyEnemyEntity(
        {.Position = {20, 1, 30}, .Radius = 1, .Weight = 1, .IsBoss = true});
    game.Wait(0.5);
    // Must be an assertion that stops the test, because the next line fetches the new child.
    // Counting from zero, that child has the old count as its index.
    ASSERT_EQ(marks(), before + 1);
    const auto& mark = RectTransform::Of(*map.renderImage->GetObject().Child(before));
    // The mark's place is converted back to map coordinates, where the world's z is the map's y.
    EXPECT_LT(Distance(map.ToMap(mark.AnchoredPosition()), {20, 30}), 0.01f);
    // The mark is upright, although the map turns with the view.
    EXPECT_LT(std::abs(mark.GetObject().Right().y), 0.01f);
}

TEST_F(SmallMap, ShowsTheTownLargerWhenItIsLargeAndWhoeverComesFromAfar) {
    auto& map = *game.Named("minMapContainer").Get<MiniMap>();
    const auto picture = [&] { return map.renderImage->GetRectTransform().WorldRect().Size().x; };
    const float small = picture();
    game.Tap("map/size");
    game.Wait(0.5);
    // The frame itself grows only 1.6 times, as the last test checks, so the town inside it is
    // drawn 1.5 times larger (2.4 / 1.6). This is measured before the enemy is spawned.
    EXPECT_NEAR(picture() / small, 2.4f, 0.05f);

    const Vector2 enemy = {5, float(middle.y)};
    match.Need<EnemySpawnerSystem>().SpawnEnemyById({.EnemyId = 1, .Position = {5, 1, middle.y}});
    game.Wait(1);
    const auto& rect = map.renderImage->GetRectTransform();
    const Vector2 mark = rect.ToScreen(rect.GetRect().Min() + map.ToPicture(enemy));
    const Rect frame = game.RectOf("minMapContainer/map");
    // Being nearer to the centre than half the width means inside a circle, which is stricter than
    // inside the frame's rectangle.
    EXPECT_LT(Distance(mark, frame.Center()), frame.width / 2);
}

TEST_F(SmallMap, TakesTheViewToTheFinger) {
    auto& map = *game.Named("minMapContainer").Get<MiniMap>();
    auto& camera = game.Scene().Need<CameraHolder>();
    const auto& picture = map.renderImage->GetRectTransform();
    // Works out the pixel anew on each call, since the picture may have moved or grown since the
    // last tap.
    const auto tap = [&](Vector2 tile) {
        game.TapAt(picture.ToScreen(picture.GetRect().Min() + map.ToPicture(tile)));
        game.Frame();
    };
    // The two offsets differ in size and sign, so swapped or mirrored axes would miss the goal.
    const Vector2 goal = {float(middle.x) + 8, float(middle.y) - 5};
    tap(goal);
    EXPECT_LT(Distance(camera.GetObject().Position(), {goal.x, 1, goal.y}), 0.2f);

    camera.LockMoving.SetLocked(true);
    // While movement is locked the tap must change nothing, so the camera is still expected at the
    // earlier goal.
    tap({float(middle.x), float(middle.y)});
    EXPECT_LT(Distance(camera.GetObject().Position(), {goal.x, 1, goal.y}), 0.2f);
    camera.LockMoving.SetLocked(false);

    const auto isLarge = [&] { return game.Scene().Need<EventBus>().Ask<GRAB_MINIMAP_STATE>().isEnlarged; };
    const float small = game.RectOf("minMapContainer/map").Size().x;
    EXPECT_FALSE(isLarge());
    game.Tap("map/size");
    game.Wait(0.3);
    EXPECT_TRUE(isLarge());
    EXPECT_NEAR(game.RectOf("minMapContainer/map").Size().x / small, 1.6f, 0.01f);
    tap({float(middle.x), float(middle.y)});
    EXPECT_LT(Distance(camera.GetObject().Position(), {float(middle.x), 1, float(middle.y)}), 0.2f);
    game.Tap("map/size");
    // There is no wait here: the reported state must change with the tap itself.
    EXPECT_FALSE(isLarge());
}

}  // namespace mini_map_test

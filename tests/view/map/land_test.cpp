#include <gtest/gtest.h>

#include "engine/draw/texture.h"
#include "sim/building/building_events.h"
#include "sim/building/roads.h"
#include "sim/map/map_events.h"
#include "view/map/day_phase.h"
#include "view/map/fog_search_line.h"
#include "view/map/guide_tiles.h"
#include "view/map/known_land.h"
#include "view/map/land_materials.h"
#include "view/map/map_blocks.h"
#include "view/map/program_animation_play_system.h"
#include "view/map/road_display.h"
#include "view/map/tile_colors.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace land_test {

TEST(DayPhase, OneRuleForAllTimes) {
    const std::vector<int> twoLengths = {300, 200}, threeLengths = {300, 500, 40};
    const struct {
        const std::vector<int>& lengths;
        int seconds, index, begin;
    } cases[] = {
        {twoLengths, 0, 0, 0},     {twoLengths, 299, 0, 0},     {twoLengths, 450, 1, 300},   {twoLengths, 500, 2, 500},
        {twoLengths, 750, 3, 700}, {threeLengths, 350, 1, 300}, {threeLengths, 840, 3, 840},
    };
    for (const auto& [lengths, seconds, index, begin] : cases) {
        const DayPhase phase = DayPhaseAt(lengths, seconds);
        EXPECT_EQ(phase.index, index) << seconds;
        EXPECT_EQ(phase.begin, begin) << seconds;
        EXPECT_EQ(phase.IsNight(), index % 2 == 1) << seconds;
    }
    EXPECT_EQ(DayPhaseAt({}, 100).index, 0);
}

TEST(DayPhase, SeasonsTakeTurns) {
    const std::vector<int> changes = {600, 1200};
    EXPECT_EQ(SeasonAt(changes, 599), 0);
    EXPECT_EQ(SeasonAt(changes, 600), 1);
    EXPECT_EQ(SeasonAt(changes, 1200), 0);
}

TEST(RoadDisplay, PiecesMeetTheirNeighbors) {
    MapGrid grid;
    grid.road = TileMap<int8_t>(5, -1);
    const auto build = [&](TileIndex tile) { grid.road[tile] = int8_t(RoadStateType::BUILT); };
    using Piece = RoadDisplay::Piece;

    build({1, 2});
    EXPECT_EQ(RoadDisplay::PieceAt(grid, {1, 2}), (Piece{RoadDisplay::Alone, 0}));
    build({2, 2});
    build({3, 2});
    EXPECT_EQ(RoadDisplay::PieceAt(grid, {1, 2}), (Piece{RoadDisplay::End, 2}));
    EXPECT_EQ(RoadDisplay::PieceAt(grid, {2, 2}), (Piece{RoadDisplay::Straight, 0}));
    EXPECT_EQ(RoadDisplay::PieceAt(grid, {3, 2}), (Piece{RoadDisplay::End, 0}));

    build({2, 3});
    EXPECT_EQ(RoadDisplay::PieceAt(grid, {2, 2}), (Piece{RoadDisplay::Fork, 0}));
    grid.road[{1, 2}] = int8_t(RoadStateType::EMPTY);  // A planned road.
    EXPECT_EQ(RoadDisplay::PieceAt(grid, {2, 2}), (Piece{RoadDisplay::Bend, 1}));
}

TEST(TileColors, ShoresArePoorAndAllIsSoftened) {
    MapGrid grid;
    grid.terrain = TileMap<TileType>(7, TileType::LAND);
    grid.productivity = TileMap<uint8_t>(7, 1);
    const std::vector<Color> colors = {Color{1, 0, 0}, Color{0, 1, 0}};

    for (const Color color : CalculateTileColors(grid, colors)) EXPECT_EQ(color, colors[1]);

    grid.terrain[{3, 3}] = TileType(0);  // The four tiles next to this one get the colour of infertile land.
    const std::vector<Color> softened = CalculateTileColors(grid, colors);
    EXPECT_GT(softened[3 + 3 * 7].r, softened[3 + 5 * 7].r);
    EXPECT_GT(softened[3 + 5 * 7].r, 0);
    EXPECT_EQ(softened[0].r, 0);
}

TEST(MapBlocks, AChangeRebuildsItsBlockOnce) {
    MapBlocks<int> blocks(100);
    const auto rebuild = [&] {
        int rebuilt = 0;
        blocks.RebuildChanged([&](int& tiles, auto&& forEachTile) {
            tiles = 0;
            forEachTile([&](TileIndex) { ++tiles; });
            ++rebuilt;
        });
        return rebuilt;
    };
    EXPECT_EQ(rebuild(), 9);
    EXPECT_EQ(blocks.At({99, 99}), 20 * 20);
    EXPECT_EQ(rebuild(), 0);

    for (int x = 10; x < 30; ++x) blocks.Change({x, 20});
    EXPECT_EQ(rebuild(), 1);
    blocks.Change({40, 20});  // The tile is at the edge of its block, so the neighbouring block changes as well.
    EXPECT_EQ(rebuild(), 2);
}

class Animations : public testing::Test {
protected:
    Matrix4 PoseAfter(double seconds) {
        time.Advance(seconds);
        clock.BeginFrame();
        animations.Step();
        Matrix4 found;
        count = 0;
        animations.ForEach([&](TileIndex, const Matrix4& pose) {
            found = pose;
            ++count;
        });
        return found;
    }

    ManualTime time;
    FrameClock clock{time};
    ProgramAnimationPlaySystem animations{clock};
    int count = 0;
};

TEST_F(Animations, GrowFromNothingToRest) {
    animations.PlayAnimationAt(AnimationKey::BORN, {3, 4}, 0.3f, true);
    EXPECT_EQ(PoseAfter(0.2).columns[1].y, 0);
    PoseAfter(0.2);
    EXPECT_EQ(PoseAfter(0.1).columns[1].y, 0) << "the delay is over, so this is its first pose";
    EXPECT_GT(PoseAfter(1).columns[1].y, 0);
    EXPECT_EQ(PoseAfter(0.1), Matrix4()) << "whoever draws it puts it to rest";
    PoseAfter(0.1);
    EXPECT_EQ(count, 0);
}

TEST_F(Animations, StandStillWithTheMatchUnlessIndependent) {
    clock.SetScale(0);
    animations.PlayAnimationAt(AnimationKey::SHAKE, {1, 1}, 0, false);
    PoseAfter(5);
    PoseAfter(5);
    EXPECT_EQ(count, 1);
    animations.PlayAnimationAt(AnimationKey::CLICK_RESPONSE, {1, 1}, 0, true);  // Replaces the first one.
    for (int frame = 0; frame < 3; ++frame) PoseAfter(5);
    EXPECT_EQ(count, 0);
}

TEST(NaturalResources, GrowInAndBounceUnderAFinger) {
    TestMatchScene game;
    Scope& scene = game.Scene();
    std::vector<TileIndex> grown;
    const auto countMoving = [&] {
        int count = 0;
        scene.Need<ProgramAnimationPlaySystem>().ForEach([&](TileIndex tile, const Matrix4&) {
            grown.push_back(tile);
            ++count;
        });
        return count;
    };
    for (int frame = 0; frame < 300; ++frame) {  // The headquarters discovers the land around it.
        game.Frame();
        countMoving();
    }
    ASSERT_FALSE(grown.empty());
    ASSERT_EQ(countMoving(), 0);

    const Vector3 place = MapAlgorithms::GetTilePositionByTileIndex(grown.front());
    scene.Need<CameraHolder>().ForcedCameraFocusOn(place, false);
    game.Frames(2);
    game.Touch(0, TouchPhase::Began, {640, 360});
    game.Touch(0, TouchPhase::Ended, {640, 360});
    EXPECT_EQ(countMoving(), 1);
}

TEST(NaturalResources, ALargeTreeOfAnUnknownKindIsDrawnAsSmallOnes) {
    constexpr int Width = 31;
    constexpr TileIndex Tree = {8, 8};
    MatchSetup setup;
    setup.predefinedSave =
        ManuallySaveData{.MapPredefineData = MapPredefine{.TerrainList = std::vector(Width * Width, TileType::LAND),
                                                          .ProductivityList = std::vector(Width * Width, 1),
                                                          .TreeReplacementTileList = {{.Index = Tree, .ConfigId = 99}},
                                                          .MapWidth = Width},
                         .MapUnlockPredefineData = MapUnlockPredefine{.TileUnlockList = {Tree.x + Tree.y * Width}}};
    setup.predefinedSave->MapPredefineData->TerrainList[size_t(Tree.x + Tree.y * Width)] = TileType::TREE;
    TestTownScene game(std::move(setup));
    game.Frames(2);
    size_t trees = 0;
    ForEachBatch(game, [&](const Batch& batch) {
        for (const char* small : {"nr_tree_0", "nr_tree_1", "nr_tree_2", "nr_tree_3"})
            trees += batch.mesh == &game.app.Need<Models>().Get(small).parts[0].mesh.Far() ? batch.count : 0;
    });
    EXPECT_EQ(trees, 1u);
}

TEST(FogSearchLine, RunsAroundItsTilesAndBack) {
    MapGrid grid;
    grid.weights[size_t(NavMap::Soldier)] = TileMap<int16_t>(10, BlockedWeight);
    const auto outline = [&](std::vector<TileIndex> tiles) {
        std::vector<Vector2> corners;
        for (const Vector3 point : FogSearchLine::CalculateLinePoints(grid, tiles))
            corners.push_back({point.x, point.z});
        return corners;
    };
    using Corners = std::vector<Vector2>;
    EXPECT_EQ(outline({{5, 5}}),
              (Corners{{5.5f, 5.5f}, {5.5f, 4.5f}, {4.5f, 4.5f}, {4.5f, 5.5f}, {5.5f, 5.5f}, {5.5f, 5.5f}}));
    EXPECT_EQ(outline({{5, 5}, {6, 5}}).size(), 8);
    EXPECT_EQ(outline({{4, 4}, {5, 5}, {6, 6}}).size(), 14) << "only their corners touch";
    EXPECT_TRUE(outline({}).empty());

    grid.weights[size_t(NavMap::Soldier)][{2, 2}] = DefaultWeight;
    EXPECT_EQ(outline({{5, 5}, {2, 2}}).front(), (Vector2{2.5f, 2.5f})) << "where somebody can set out";
}

TEST(GuideTiles, LieBesideOpenGround) {
    MapGrid grid;
    grid.extendWidth = 1;
    grid.terrain = TileMap<TileType>(9, TileType::LAND);
    grid.state = TileMap<TileState>(9);
    grid.willUnlock = TileMap<uint8_t>(9);
    grid.weights[size_t(NavMap::Soldier)] = TileMap<int16_t>(9, DefaultWeight);
    grid.state[{4, 4}] = TileState::Unlocked;
    grid.terrain[{4, 5}] = TileType::WATER;
    EXPECT_TRUE(GuideTiles::IsTileGuideTile(grid, {5, 4}));
    EXPECT_FALSE(GuideTiles::IsTileGuideTile(grid, {4, 4})) << "open already";
    EXPECT_FALSE(GuideTiles::IsTileGuideTile(grid, {4, 5})) << "water";
    EXPECT_FALSE(GuideTiles::IsTileGuideTile(grid, {5, 5})) << "only a corner touches";
    grid.weights[size_t(NavMap::Soldier)][{4, 4}] = ObstacleWeight;
    EXPECT_FALSE(GuideTiles::IsTileGuideTile(grid, {5, 4})) << "nobody can set out from there";
}

TEST(KnownLand, TilesOfOneStepFollowEachOther) {
    TestMatchScene game;
    const auto& known = game.Scene().Need<KnownLand>();
    const auto& events = game.Scene().Need<EventBus>();
    TileUnlockedArg now = {{1, 1}}, later = {{2, 1}, 0.2f};
    events.Dispatch<TILE_UNLOCKED>(now);
    events.Dispatch<TILE_UNLOCKED>(later);
    EXPECT_TRUE(known.IsShown({1, 1}));
    EXPECT_FALSE(known.IsShown({2, 1}));
    EXPECT_TRUE(known.IsInThinFog({2, 1}));
    game.Frames(10);
    EXPECT_TRUE(known.IsShown({2, 1}));
    EXPECT_FALSE(known.IsShown({-1, 0}));

    EXPECT_FALSE(known.Hides({1.4f, 1, 1}));
    EXPECT_TRUE(known.Hides({1.5f, 1, 2.5f}));
    EXPECT_FALSE(known.Hides({-0.6f, 1, 1}));
}

TEST(Ground, ShowsWhereTheLandForBuildingEnds) {
    TestTownScene town;
    const auto edgeTiles = [&] {
        size_t tiles = 0;
        ForEachBatch(town, [&](const Batch& batch) {
            if (batch.material->Shader() == "tile_edge") tiles += batch.mesh->Data().vertices.size() / 4;
        });
        return tiles;
    };
    EXPECT_EQ(edgeTiles(), 0u) << "it lies in the fog";

    // The shader must draw the edge where IsInside() has it.
    const auto& grid = town.match.Need<MapGrid>();
    const Material& edge = town.Scene().Need<LandMaterials>().tileEdge;
    const int first = int(edge.Number("_MapEdgeCount")) / 2 + 1, last = int(edge.Number("_MapScale")) - first;
    for (int x = 0; x < grid.Width(); ++x) town.match.Need<MapController>().UnlockTileByIndex({x, x});
    town.Seconds(0.5);
    EXPECT_GT(edgeTiles(), 0u);
    EXPECT_TRUE(grid.IsInside({first, last}, 1));
    EXPECT_FALSE(grid.IsInside({first - 1, last}, 1) || grid.IsInside({first, last + 1}, 1));
}

}  // namespace land_test

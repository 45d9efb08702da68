/*
 * Tests how the map opens, blocks and survives saving. Draw turns a text into a save, a TestMatch
 * loads it, and Seen turns the resulting grid back into text, so that a test can compare pictures.
 * Tiles open either at once, through direct calls on the controller, or over several ticks,
 * through sight and the players' commands. The later tests cover headquarters, hand-made lands,
 * resumed matches and saves that must be refused.
 */
#include "sim/map/map_controller.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "sim/commands/commands.h"
#include "sim/map/map_events.h"
#include "sim/match/test_match.h"

namespace map_controller_test {

using testing::ElementsAre;
using Rows = std::vector<std::string>;

// Returns a save with this map: '.' is hidden, 'o' unlocked, 'T' a wood, '~' water, '!' enemy land.
RunSave Draw(const Rows& rows, std::vector<TileIndex> headquarters = {}) {
    // Maps are square, so a drawing needs as many columns as rows. A row that is too short throws
    // in at().
    const int width = int(rows.size());
    MapModelDao land{.terrain_list = TileMap<TileType>(width, TileType::LAND),
                     .productivity_list = TileMap<uint8_t>(width),
                     .headquarter_indices = std::move(headquarters),
                     .map_width = width};
    MapItemsDao items{.labor_nav_weight_list = TileMap<int16_t>(width, DefaultWeight),
                      .tile_unlock_list = TileMap<TileState>(width)};
    ForEachTile(width, [&](TileIndex tile) {
        const char sign = rows[size_t(tile.y)].at(size_t(tile.x));
        if (sign == 'T') land.terrain_list[tile] = TileType::TREE;
        if (sign == '~') land.terrain_list[tile] = TileType::WATER;
        if (sign == '!') land.terrain_list[tile] = TileType::ENEMY_LAND;
        if (sign == 'T' || sign == '~') items.labor_nav_weight_list[tile] = BlockedWeight;
        if (sign != 'o') return;
        items.tile_unlock_list[tile] = TileState::Unlocked;
        // The save holds this count next to the list, so both must agree.
        ++items.tile_unlock_count;
    });
    items.soldier_nav_weight_list = items.labor_nav_weight_list;
    RunSave save;
    save.SaveByKey("land_tiles.json", "land_model", SavedText::Of(land));
    save.SaveByKey("nav.json", "land_model", SavedText::Of(items));
    return save;
}

// Shows the map as text: 'o' is an unlocked tile, '?' one that is about to be unlocked.
Rows Seen(const Match& match) {
    const auto& grid = match.Need<MapGrid>();
    Rows rows(size_t(grid.Width()), std::string(size_t(grid.Width()), '.'));
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        char& sign = rows[size_t(tile.y)][size_t(tile.x)];
        // The order matters: if a tile is both waiting and unlocked, it shows as 'o'.
        if (grid.IsTileWillUnlock(tile)) sign = '?';
        if (grid.IsTileUnlocked(tile)) sign = 'o';
    });
    return rows;
}

TEST(MapController, OpensWhatABuildingSees) {
    TestMatch match({}, Draw({"..T....", "..T....", "..o~...", "..o~...", "..o~!..", "...~...", "......."}));
    match.Start();
    match.Need<MapController>().UnlockTileByBuilding({2, 3}, {.id = 5, .width = 2, .vision_radius = 3});
    match.Run(1);
    EXPECT_EQ(Seen(match), (Rows{"..o....", "ooo....", "oooo...", "oooo...", "oooo...", "ooo....", "......."}));
    // Sight spreads over several ticks. The water at (3, 5) and the land at (2, 6) are still
    // hidden after the first one.
    match.Run(9);  // The water is discovered, but not the land behind it.
    EXPECT_EQ(Seen(match), (Rows{"..o....", "ooo....", "oooo...", "oooo...", "oooo...", "oooo...", "..o...."}));

    TestMatch beginning({}, Draw(Rows(6, "......")));
    beginning.Start();
    // Without a vision radius, the building opens just its own 2 by 2 tiles, and does so before
    // any tick runs.
    beginning.Need<MapController>().UnlockTileByBuilding({2, 2}, {.id = 0, .width = 2});
    EXPECT_EQ(Seen(beginning), (Rows{"......", "......", "..oo..", "..oo..", "......", "......"}));
}

TEST(MapController, ExploresWhatPlayersSend) {
    TestMatch match({}, Draw({"o.....", "......", "......", "......", "......", ".....!"}));
    Owner town;
    std::vector<ExplorationArg> explorations;
    match.Need<EventBus>().Listen<ON_EXPLORATION>(town,
                                                  [&](const ExplorationArg& arg) { explorations.push_back(arg); });
    match.Start();
    auto& commands = match.Need<Commands>();
    // Four tiles remain of this list. The open tile (0, 0), the second (1, 0), the enemy land at
    // (5, 5) and (6, 0), which is outside the map, drop out, and the others keep their order.
    commands.Send(
        UnlockTileList{.cost = -2, .indexList = {{1, 0}, {0, 0}, {2, 0}, {1, 0}, {3, 0}, {5, 5}, {6, 0}, {4, 0}}});
    // Nothing remains here, since (4, 0) is already waiting, so no second event is raised. The
    // next command is refused for its positive cost, and (0, 5) stays hidden.
    commands.Send(UnlockTileList{.cost = -1, .indexList = {{4, 0}, {0, 0}, {-1, 7}}});
    commands.Send(UnlockTileList{.cost = 5, .indexList = {{0, 5}}});
    match.Run(1);
    // Three tiles open in a tick, and the fourth waits for the next one.
    EXPECT_EQ(Seen(match)[0], "oooo?.");
    ASSERT_EQ(explorations.size(), 1u);
    EXPECT_EQ(explorations[0].cost, -2);
    EXPECT_THAT(explorations[0].tiles, ElementsAre(TileIndex{1, 0}, TileIndex{2, 0}, TileIndex{3, 0}, TileIndex{4, 0}));
    match.Run(1);
    EXPECT_EQ(Seen(match), (Rows{"ooooo.", "......", "......", "......", "......", "......"}));
    match.Run(5);
    EXPECT_EQ(match.Need<MapController>().GetCurrentUnlockTileCount(), 5);
}

TEST(MapController, OpensWaitingTilesByItself) {
    TestMatch match({}, Draw(Rows(5, ".....")));
    Owner buffs;
    int count = 0;
    match.Need<EventBus>().Listen<GRAB_AUTO_UNLOCK_TILE_COUNT>(buffs, [&](auto& arg) { arg.Value = count; });
    match.Start();
    auto& map = match.Need<MapController>();
    map.UnlockTileByIndex({2, 2});
    map.UnlockTileByIndex({2, 3});  // The automatic unlocking below must skip this tile.
    match.Run(3);
    EXPECT_EQ(map.GetCurrentUnlockTileCount(), 2);
    // The listener holds count by reference, so the match now gets 2 as its answer. One tick then
    // opens two more tiles, (2, 1) and (3, 2), next to those already open.
    count = 2;
    match.Run(1);
    EXPECT_EQ(Seen(match), (Rows{".....", "..o..", "..oo.", "..o..", "....."}));
}

TEST(MapController, PricesExplorationByWhatIsKnown) {
    TestMatch match({}, Draw(Rows(40, std::string(40, '.'))));
    auto& map = match.Need<MapController>();
    // The price starts at 0.2 and rises by 0.15 at 1000 open tiles and again at 1200. The cases
    // sit on both sides of these steps, and their order must ascend, because tiles are only ever
    // added.
    const struct {
        int unlocked;
        Fix cost;
    } cases[] = {{799, Fix(0.2)},
                 {999, Fix(0.2)},
                 {1000, Fix(0.2) + Fix(0.15)},
                 {1199, Fix(0.2) + Fix(0.15)},
                 {1200, Fix(0.2) + Fix(0.15) * 2}};
    for (const auto& [unlocked, cost] : cases) {
        // Tiles open row by row, so the current count is also the number of the next hidden tile.
        for (int place = map.GetCurrentUnlockTileCount(); place < unlocked; ++place)
            map.UnlockTileByIndex({place % 40, place / 40});
        EXPECT_EQ(map.GetUnlockTileCost(1), cost) << unlocked;
    }
    EXPECT_EQ(map.GetUnlockTileCost(Fix::Half), (Fix(0.2) + Fix(0.15) * 2) * Fix::Half);
}

std::vector<TileIndex> Obstacles(const Match& match) {
    std::vector<TileIndex> tiles;
    const auto& grid = match.Need<MapGrid>();
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        // Buildings must stand in the way of workers and soldiers alike, so both maps are compared
        // on each tile.
        EXPECT_EQ(grid.GetTileWeight(tile, NavMap::Labor, false), grid.GetTileWeight(tile, NavMap::Soldier, false));
        if (grid.GetTileWeight(tile, NavMap::Soldier, false) == ObstacleWeight) tiles.push_back(tile);
    });
    return tiles;
}

TEST(MapController, PutsBuildingsInTheWay) {
    TestMatch match({}, Draw(Rows(20, std::string(20, '.'))));
    auto& map = match.Need<MapController>();
    map.AddObstacleToMapByIndex({10, 10}, 1);
    EXPECT_THAT(Obstacles(match), ElementsAre());
    map.AddObstacleToMapByIndex({10, 10}, 2);
    // A building leaves its lowest row and column walkable, so it blocks (width - 1)² tiles: none
    // for width 1, one for width 2, 4 for width 3 and 9 for width 4.
    EXPECT_THAT(Obstacles(match), ElementsAre(TileIndex{11, 11}));
    map.AddObstacleToMapByIndex({10, 10}, 3);
    map.RemoveObstacleFromMapByIndex({10, 10}, 2);  // The wider obstacle still covers (11, 11).
    EXPECT_THAT(Obstacles(match),
                ElementsAre(TileIndex{10, 10}, TileIndex{11, 10}, TileIndex{10, 11}, TileIndex{11, 11}));
    map.RemoveObstacleFromMapByIndex({10, 10}, 3);
    EXPECT_THAT(Obstacles(match), ElementsAre());
    map.AddObstacleToMapByIndex({10, 10}, 4);
    EXPECT_EQ(Obstacles(match).size(), 9u);
    EXPECT_EQ(Obstacles(match).back(), (TileIndex{12, 12}));
    // This building reaches beyond the map to -1, but that is its walkable row and column. All its
    // 4 obstacles fit, which makes 9 + 4 = 13.
    map.AddObstacleToMapByIndex({0, 0}, 3);
    EXPECT_EQ(Obstacles(match).size(), 13u);
}

TEST(MapController, GivesEachPlayerHisHeadquarters) {
    const MatchSetup setup{.players = {{.PlayerId = 7}, {.PlayerId = 3}}, .localPlayerId = 7};
    const TestMatch match(setup, Draw(Rows(9, "........."), {{2, 2}, {6, 6}}));
    const auto& map = match.Need<MapController>();
    // Headquarters go to the players by ascending id, not by their order in the setup: player 3
    // gets the first and player 7 the second. Without an argument, the local player counts.
    EXPECT_EQ(map.GetMapCenter(), (TileIndex{6, 6}));
    EXPECT_EQ(map.GetMapCenter(3), (TileIndex{2, 2}));
    // A land without headquarters falls back to its middle tile, 9 / 2 = 4.
    EXPECT_EQ(TestMatch({}, Draw(Rows(9, "........."))).Need<MapController>().GetMapCenter(), (TileIndex{4, 4}));
}

TEST(MapController, BeginsOnALandDrawnByHand) {
    ManuallySaveData town{
        .MapPredefineData = MapPredefine{.TerrainList = std::vector(9, TileType::TREE), .MapWidth = 3},
        .MapUnlockPredefineData = MapUnlockPredefine{.TileUnlockList = {4, 5, 4, 9, -1}}};
    // The unlock list numbers tiles as y * 3 + x, so 4 is (1, 1) and 5 is (2, 1). The repeated 4
    // must not count twice, and 9 and -1 lie outside 0 to 8.
    const TestMatch match({.predefinedSave = town});
    EXPECT_EQ(Seen(match), (Rows{"...", ".oo", "..."}));
    EXPECT_EQ(match.Need<MapGrid>().GetTerrainByIndex({2, 2}), TileType::TREE);
    EXPECT_EQ(match.Need<MapController>().GetMapCenter(), (TileIndex{1, 1}));
    EXPECT_EQ(match.Need<MapController>().GetCurrentUnlockTileCount(), 2);

    // The drawn land only counts together with its unlock list. Without that, the match makes a
    // larger land of its own.
    town.MapUnlockPredefineData.reset();
    EXPECT_GT(TestMatch({.predefinedSave = town}).Need<MapGrid>().Width(), 3);
}

// These two files hold the land and the navigation data, the same ones that Draw writes.
std::string Land(const RunSave& save) { return WriteJson(save.files[1]) + WriteJson(save.files[2]); }

TEST(MapController, GoesOnFromItsSave) {
    TestMatch match({.seed = 4});
    match.Start();
    const TileIndex center = match.Need<MapController>().GetMapCenter();
    match.Need<MapController>().UnlockTileByBuilding(center, {.id = 0, .width = 4, .vision_radius = 9});
    UnlockTileList exploration{.cost = -1};
    // At three tiles per tick, twelve tiles take longer than the two ticks before the save. The
    // save thus catches an exploration halfway, and the resumed match must finish it.
    for (int x = 0; x < 12; ++x) exploration.indexList.push_back({x, 3});
    match.Need<Commands>().Send(exploration);
    match.Run(2);
    const RunSave save = match.Save();

    TestMatch resumed({}, save);
    resumed.Start();
    EXPECT_EQ(Land(resumed.Save()), Land(save));
    resumed.Need<MapController>().UnlockTileByIndex({20, 20});
    // Both matches get the same change, so any state that the save had lost would show as a
    // difference in the later saves or hashes.
    match.Need<MapController>().UnlockTileByIndex({20, 20});
    EXPECT_EQ(Land(resumed.Save()), Land(match.Save()));
    match.Run(8);
    resumed.Run(8);
    EXPECT_EQ(resumed.Hash().SharedValue(), match.Hash().SharedValue());
    EXPECT_EQ(Land(resumed.Save()), Land(match.Save()));
    EXPECT_FALSE(resumed.Need<MapGrid>().IsTileWillUnlock({11, 3}));
}

TEST(MapController, RefusesADamagedSave) {
    const RunSave sound = Draw(Rows(4, "...."));
    // Replaces the first place where a part occurs in an otherwise sound save. The parts must
    // match the written JSON to the letter, so a change of its format also needs new parts here.
    const auto isRefused = [&](size_t file, const std::string& part, const std::string& instead) {
        RunSave save = sound;
        std::string content = save.files[file].documents[0].content.Get();
        const size_t place = content.find(part);
        EXPECT_NE(place, std::string::npos) << part;
        save.files[file].documents[0].content = SavedText(content.replace(place, part.size(), instead));
        EXPECT_THROW(TestMatch({}, save), JsonError) << part;
    };
    // A width of 5 would need 25 tiles, but the list has 16. The next two cases drop one tile and
    // give one an unknown type.
    isRefused(1, "\"map_width\":4", "\"map_width\":5");
    isRefused(1, "[12,", "[");
    isRefused(1, "[12,", "[77,");
    // The map is 4 tiles wide, so x = 4 is just outside.
    isRefused(1, "\"headquarter_indices\":[]", "\"headquarter_indices\":[{\"x\":4,\"y\":0}]");
    isRefused(1, "\"extend_width\":0", "\"extend_width\":3");
    isRefused(1, "\"enemy_born_delimiters\":[]", "\"enemy_born_delimiters\":[1]");
    isRefused(2, "\"tile_unlock_list\":[0,0,0,0,", "\"tile_unlock_list\":[");
    // One radius is far too large, the other is the smallest 64-bit number. Both must be refused
    // on loading.
    for (const char* radius : {"429496729600000", "-9223372036854775808"})
        isRefused(2, "\"visions\":[]", fmt::format(R"("visions":[{{"radius":{{"_raw":{}}}}}])", radius));
    RunSave half = sound;
    // The land alone is not enough: a save without its navigation data is refused too.
    half.files[2].documents.clear();
    EXPECT_THROW(TestMatch({}, half), JsonError);
    EXPECT_THROW(TestMatch({}, Draw(Rows(4, "...."), std::vector<TileIndex>(1000))), JsonError) << "too many halls";
}

TEST(MapController, OpensAllForADeveloperInTheNextTickAndSaves) {
    const Rows land = {"o.T", "~..", "..!"};
    TestMatch match({}, Draw(land));
    match.Start();
    int saves = 0;
    const Owner saver;
    match.Need<EventBus>().Listen<ASYNC_WRITE_SAVE>(saver, [&] { ++saves; });
    match.Need<MapController>().TestUnlockAll();
    // The call itself changes nothing yet; the tiles open when the match runs.
    EXPECT_EQ(Seen(match), (Rows{"o..", "...", "..."}));
    match.Run(3);
    // Trees and water open too, but the enemy land at (2, 2) stays closed, which leaves 9 - 1 = 8
    // tiles. The save is requested once, not in each of the three ticks.
    EXPECT_EQ(Seen(match), (Rows{"ooo", "ooo", "oo."}));
    EXPECT_EQ(match.Need<MapController>().GetCurrentUnlockTileCount(), 8);
    EXPECT_EQ(saves, 1);
}

}  // namespace map_controller_test

/*
 * Opens the developer tools in a played app, works them by taps, keys, drags and touches, and
 * checks both what they show and what they do to the running match. OpenTool starts the app and
 * loads a match with a fixed seed. The fixtures WeatherEditor and MapTool build on it with helpers
 * for their tool, and the other tests create an OpenTool of their own. Most checks read labels,
 * the clipboard or the parts of the match.
 */
#include "devtools/dev_tools.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <span>

#include "devtools/debug_drag_spawn_enemy.h"
#include "devtools/map_editor.h"
#include "devtools/particle_test_tool.h"
#include "devtools/program_animation_test.h"
#include "devtools/snow_wet_test.h"
#include "devtools/weather_editor_controller.h"
#include "engine/app/played_app.h"
#include "engine/files/files.h"
#include "engine/screen/renderer.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text/input_field.h"
#include "meta/meta_start.h"
#include "online/platform/kit/common_ui_util.h"
#include "packer/pack_tables.h"
#include "sim/building/building_events.h"
#include "sim/building/resource_model.h"
#include "sim/core/game_timer.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/map/map_controller.h"
#include "sim/map/map_model.h"
#include "sim/match/match_record.h"
#include "sim/weather/environment_controller.h"
#include "support/source_folder.h"
#include "view/map/program_animation_play_system.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/camera/camera_util.h"

namespace dev_tools_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::MatchesRegex;

// Opens a tool like `game --tool NAME`.
struct OpenTool : PlayedApp {
    // The order matters: the tool, the script and the prepared match are set before the scene is
    // loaded, so that the match starts with them. Later tests rely on seed 3.
    explicit OpenTool(std::string_view name) {
        StartView(app);
        StartMeta(app);
        StartDevTools(app);
        OpenDevTool(app, name);
        app.Get<NextDemonstration>().script = {Script(PackedDataFolder() / "scripts/town.txt"), false};
        app.Need<LoadingManager>().SetPreparedMatch({.setup = {.seed = 3}});
        app.Need<Scenes>().Load(MatchSceneName);
        Frames(3);
    }

    // Looks the match up at each call. A tool can begin a new match, and a kept reference would
    // then point to the old one.
    Match& Played() { return app.Need<Scenes>().Root().GetScope().Need<HostedMatch>().match; }
    template <typename T>
    T& Tool() {
        // The tool must be in the scene, as the result of Find is not checked.
        return *app.Need<Scenes>().Find<T>();
    }
    void Press(char key) {
        Frame([key](Input& input) {
            // Both the press and the release are fed within one frame.
            for (const bool down : {true, false}) input.FeedKey(size_t(key), down);
        });
    }
    // The point on the screen where the middle of a tile appears, for moving the mouse over the
    // land.
    Vector2 PixelOf(TileIndex tile) {
        const auto& camera = app.Need<Scenes>().Root().GetScope().Get<CameraUtil>();
        const Vector3 pixel = camera.WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        return {pixel.x, pixel.y};
    }
};

TEST(DevTools, AnUnknownNameTellsWhichThereAre) {
    PlayedApp game;
    StartView(game.app);
    StartMeta(game.app);
    StartDevTools(game.app);
    // The message lists the known tools, and these two stand next to each other in it.
    EXPECT_THAT([&] { OpenDevTool(game.app, "hammer"); },
                testing::ThrowsMessage<std::invalid_argument>(HasSubstr("weapons, weather")));
}

TEST(DevTools, TheAppEndsWithTheMatch) {
    OpenTool tool("weather");
    bool hasQuit = false;
    const Owner listener;
    tool.app.Get<CommonUiUtil>().ApplicationQuit.Listen(listener, [&] { hasQuit = true; });
    // Leaves the match as a player would: settings, leave, confirm. The second between the taps
    // gives each panel time to appear.
    for (const char* button : {"settings_btn", "buttons/leave", "buttons/confirm"}) {
        tool.Tap(button);
        tool.Wait(1);
    }
    EXPECT_TRUE(hasQuit);
}

// Inherits the tool as well as the test, so tests call Tap or Export directly, and each test gets
// a fresh app.
struct WeatherEditor : testing::Test, OpenTool {
    WeatherEditor() : OpenTool("weather") {}

    void Add(const std::string& key, int seconds) {
        // The seconds must be set before the tap, which adds the weather with the number then in
        // the field.
        Named<InputField>("seconds").SetText(fmt::format("{}", seconds));
        Tap("weathers/" + key);
    }
    std::string Export() {
        Tap("export");
        return screen.Clipboard();
    }
    std::string Total() { return Named<Label>("total").Text(); }
    // Taps the middle of a block, which removes it from its layer. Pauses count as blocks too.
    void TapBlock(int layer, int block) {
        TapAt(RectTransform::Of(*Tool<WeatherEditorController>()
                                     .weather_editor_holder->Child(layer)
                                     ->FindWithin("viewport/content")
                                     ->Child(block))
                  .WorldRect()
                  .Center());
    }
};

TEST_F(WeatherEditor, ExportsItsLayersAsTheTableHasThem) {
    EXPECT_EQ(Export(), "[]");
    Add("rain", 30);
    Add("empty", 20);
    Add("snow", 5);  // Raised to the minimum of 10.
    Tap("add");
    // The first layer is already selected, so this changes nothing.
    Tap("layers/viewport/content/tool_part_weather_layer/select");
    Add("mist", 12);
    // 30 + 20 + 10 + 12. The pause "empty" is not exported, but it moves the weathers after it:
    // snow starts at 50, not at 30.
    EXPECT_THAT(Total(), HasSubstr("72"));
    EXPECT_EQ(Export(), R"([{"key":"rain","duration":30,"start_time":0},{"key":"snow","duration":10,"start_time":50},)"
                        R"({"key":"mist","duration":12,"start_time":60}])");

    // Block 1 is the pause of 20 s. Without it the total drops from 72 to 52, and snow and mist
    // start 20 s earlier.
    TapBlock(0, 1);
    EXPECT_THAT(Total(), HasSubstr("52"));
    Tool<WeatherEditorController>().SelectLayer(1);
    Add("tornado", 100);
    // The total is that of the longest layer, 100, not the sum of 52 and 100. Each layer counts
    // its time from 0, so the tornado starts together with the rain.
    EXPECT_THAT(Total(), HasSubstr("100"));
    EXPECT_EQ(Export(),
              R"([{"key":"rain","duration":30,"start_time":0},{"key":"snow","duration":10,"start_time":30},)"
              R"({"key":"mist","duration":12,"start_time":40},{"key":"tornado","duration":100,"start_time":0}])");

    Tap("clear");
    EXPECT_EQ(Export(), "[]");
    // One empty layer remains after clearing, so there is still one to add to.
    EXPECT_EQ(Tool<WeatherEditorController>().layers.size(), 1u);
}

TEST_F(WeatherEditor, ItsExportPacksAndPlays) {
    // The list also has "empty", so a pause is among the blocks.
    for (const std::string& key : Tool<WeatherEditorController>().weather_list) Add(key, 20);
    const TemporaryFolder tables, data;
    CopyFolder(SourceFolder() / "content/tables", tables.Path());
    std::string rows = ReadFile(tables / "weather_config.json").value();
    // Cuts out the first list of weathers, from its bracket to the next closing one. This works
    // while the entries hold no lists themselves.
    const size_t begin = rows.find('[', rows.find("\"weathers\"")), end = rows.find(']', begin) + 1;
    WriteFile(tables / "weather_config.json", rows.replace(begin, end - begin, Export()));

    Problems problems;
    PackTables(tables.Path(), problems).WriteTo(data.Path());
    // Stops here if the export does not pack, since the tables read below would mean nothing.
    ASSERT_THAT(problems.Lines(), IsEmpty());
    CopyFolder(PackedDataFolder() / "scripts", data / "scripts");

    Configurator changed;
    changed.Load(data / "Common.json");
    const auto& weathers = changed.Get<WeathersConfig>().Rows()[0].weathers;
    // One fewer than the list, as the pause is not exported.
    ASSERT_EQ(weathers.size(), Tool<WeatherEditorController>().weather_list.size() - 1);
    EXPECT_EQ(weathers.front().start_time, 20);  // The first weather begins after a pause of 20 s.
}

TEST_F(WeatherEditor, SurfacesAreWetOrSnowyWhateverTheWeather) {
    const ShaderValues& globals = app.Need<Renderer>().globals;
    Tap("look");
    EXPECT_EQ(globals.Number("UseWet"), 0);
    Tap("wet");
    Frame();
    EXPECT_EQ(globals.Number("UseWet"), 1);
    Wait(1);
    // The wetness rises over about two seconds: half after one, then held at 1 although 2.5 s have
    // passed.
    EXPECT_NEAR(globals.Number("WetIntensity"), 0.5, 0.1);
    Wait(1.5);
    EXPECT_EQ(globals.Number("WetIntensity"), 1);
    EXPECT_LT(globals.Number("WetOpacity"), 1);

    Tap("look");
    // The second tap on "look" takes back the wetness, while the switch UseWet stays on.
    EXPECT_EQ(globals.Number("WetIntensity"), 0) << "as the sky has left it";
    EXPECT_EQ(globals.Number("UseWet"), 1);
}

struct MapTool : testing::Test, OpenTool {
    MapTool() : OpenTool("map") {}

    // The picture shows the whole land, so its width gives the pixels of a tile: at 512 pixels for
    // 256 tiles, tile {40, 50} is at {81.5, 101.5} from the corner. The fraction keeps the point
    // off the border between two tiles.
    Vector2 PointOf(TileIndex tile) {
        const Rect picture = RectOf("window/picture");
        return picture.Min() +
               Vector2{float(tile.x) + 0.75f, float(tile.y) + 0.75f} * (picture.Size().x / float(land.Width()));
    }
    // Finds 3 by 3 tiles that have this terrain and that the map editor may change. Returns the middle one.
    TileIndex Find(TileType terrain) {
        // Starts well inside the land and takes it to be square, as the width bounds both loops.
        for (int x = 30; x < land.Width() - 30; ++x) {
            for (int y = 30; y < land.Width() - 30; ++y) {
                const auto covered = MapAlgorithms::GetItemCoveredIndexByIndex({x, y}, 3);
                const auto fits = [&](TileIndex tile) {
                    return land.terrain[tile] == terrain && brush.IsOpenToBrush(tile);
                };
                if (std::ranges::all_of(covered, fits)) return {x, y};
            }
        }
        // Failing here is clearer than a test that goes on with a place that does not fit.
        throw std::runtime_error("no such land");
    }
    // Counts within the same 3 by 3 tiles that Find has checked, so the result is from 0 to 9.
    int Count(TileIndex middle, TileType terrain) {
        return int(std::ranges::count(MapAlgorithms::GetItemCoveredIndexByIndex(middle, 3), terrain,
                                      [this](TileIndex tile) { return land.terrain[tile]; }));
    }

    // Members are initialized after the base classes, so the match and the tool already exist
    // here.
    const MapGrid& land = Played().Need<MapGrid>();
    MapEditorRenderImage& brush = Tool<MapEditorRenderImage>();
};

TEST_F(MapTool, TakesAwayAndPutsBackATileAFrame) {
    const TileIndex woods = Find(TileType::TREE);
    // The brush is as wide as the square that Find and Count use, so one touch covers just these
    // nine tiles.
    Tool<MapEditor>().OnWidthChanged(3);
    Tool<MapEditor>().OnModeChosen(int(MapEditorMode::Land));
    Touch(0, TouchPhase::Began, PointOf(woods));
    // The frame of the touch already takes the first of the nine trees, and each later frame one
    // more.
    EXPECT_EQ(Count(woods, TileType::TREE), 8);
    Frame();
    EXPECT_EQ(Count(woods, TileType::TREE), 7);
    // Seven trees are left, so eight frames are enough.
    Frames(8);
    Touch(0, TouchPhase::Ended, PointOf(woods));
    EXPECT_EQ(Count(woods, TileType::LAND), 9);

    Tool<MapEditor>().OnModeChosen(int(MapEditorMode::Stone));
    // The finger is up again after the tap, yet the brush goes on until its nine tiles are done.
    TapAt(PointOf(woods));
    Frames(8);
    EXPECT_EQ(Count(woods, TileType::STONE), 9);
}

TEST_F(MapTool, TheBrushKeepsOffTheTownAndTheMargin) {
    const TileIndex hall = Played().Need<MapController>().GetMapCenter();
    const int edge = brush.EdgeWidth();
    // The town is kept free as a square, not a circle: {4, 4} is farther from the middle than {5,
    // 0}, but closed.
    EXPECT_FALSE(brush.IsOpenToBrush(hall + TileIndex{4, 4}));
    EXPECT_TRUE(brush.IsOpenToBrush(hall + TileIndex{5, 0}));
    EXPECT_FALSE(brush.IsOpenToBrush({edge - 1, 40}));
    EXPECT_TRUE(brush.IsOpenToBrush({edge, 40}));
    // The far margin is as wide as the near one. With a width of 256 and an edge of 10, the
    // columns 10 to 245 would be open.
    EXPECT_FALSE(brush.IsOpenToBrush({land.Width() - edge, 40}));

    std::vector<TileIndex> touched;
    const Owner listener;
    brush.OnEditMapInfo.Listen(listener, [&](TileIndex tile) { touched.push_back(tile); });
    // This point lies left of the picture, so it must not be taken for a tile at the border.
    brush.OnClickImagePosition({-20, 5});
    EXPECT_THAT(touched, IsEmpty());
}

TEST_F(MapTool, NamesTheTileUnderThePointer) {
    const TileIndex hall = Played().Need<MapController>().GetMapCenter();
    // Points at the land itself. The label gives the tile and, in brackets, how far it is from the
    // hall.
    MoveMouse(PixelOf(hall + TileIndex{3, -4}));
    EXPECT_EQ(Named<Label>("place").Text(), fmt::format("{}, {}   (+3, -4)", hall.x + 3, hall.y - 4));
    MoveMouse(PointOf({40, 50}));
    // Points at the picture this time. The space after 50 keeps a longer number from matching.
    EXPECT_THAT(Named<Label>("place").Text(), testing::StartsWith("40, 50 "));
}

TEST(DevTools, ATownThatHasFallenBeginsAnew) {
    OpenTool tool("enemies");
    // Asks for the timer anew each time, because the match is replaced during the test.
    const auto time = [&] { return double(tool.Played().Need<GameTimer>().CurrentTime()); };
    tool.Wait(8);
    GameOverArg lost = {false};
    tool.Played().Need<EventBus>().Dispatch<SET_GAME_OVER>(lost);
    tool.Wait(6);
    // Had the first match gone on, its clock would be near 14 s. A time below 5 shows that a new
    // one has begun.
    EXPECT_LT(time(), 5);
    EXPECT_TRUE(tool.app.Need<Scenes>().Find<EnemyShelf>());
    // The new match is set up with the seed of the old one.
    EXPECT_EQ(tool.Played().Need<MatchSetup>().seed, 3);
}

TEST(EnemyTool, BringsWhatIsDraggedOntoTheLand) {
    OpenTool tool("enemies");
    const auto countEnemies = [&] { return tool.Played().Need<EnemyGrid>().All().size(); };
    const Vector2 card = tool.MiddleOf("shelf/viewport/content/tool_part_enemy");
    // The second argument is a way, not a place: taking off the card's position makes the drag end
    // at {900, 400}.
    tool.Drag(card, Vector2{900, 400} - card);
    tool.Wait(0.5);
    EXPECT_EQ(countEnemies(), 10u);
    // A drag of 40 pixels ends above the shelf, so it brings no enemies.
    tool.Drag(card, {40, 0});
    tool.Wait(0.5);
    EXPECT_EQ(countEnemies(), 10u) << "put back on the shelf";
}

TEST(EffectTool, LeafsThroughTheEffectsAndPlaysThem) {
    OpenTool tool("effects");
    const std::string first = tool.Named<Label>("window/chosen").Text();
    EXPECT_THAT(first, testing::StartsWith("1x 0 - "));
    // The number before the x cannot go below 1, so this key changes nothing here.
    tool.Press('-');
    EXPECT_EQ(tool.Named<Label>("window/chosen").Text(), first);
    tool.Press('z');
    EXPECT_THAT(tool.Named<Label>("window/chosen").Text(), testing::Not(HasSubstr(" 0 - ")));
    // Goes back to the first effect, so that the label below differs only in its number.
    tool.Press('x');
    tool.Press('=');
    EXPECT_EQ(tool.Named<Label>("window/chosen").Text(), "2" + first.substr(1));
    tool.Press('c');
    // Nothing is expected of these last steps but that they run without throwing.
    tool.TapAt({900, 400});
    tool.Wait(0.5);
    tool.Press('v');
}

TEST(AnimationTool, PlaysWhatIsMarked) {
    OpenTool tool("animations");
    Scope& scene = tool.app.Need<Scenes>().Root().GetScope();
    // Each tap on the land leaves a mark, and the key pressed below plays the animations at the
    // marks.
    tool.TapAt({800, 400});
    tool.TapAt({900, 300});
    tool.Wait(3);  // Lets the plants grow.
    tool.Press('w');
    const auto marks = tool.app.Need<Scenes>().Root().GetAllWithin<ProgramAnimationTestAuthoring>();
    ASSERT_EQ(marks.size(), 2u);
    for (const auto& mark : marks) {
        int count = 0;
        const TileIndex marked = MapAlgorithms::GetTileIndexByPosition(mark->GetObject().Position());
        scene.Need<ProgramAnimationPlaySystem>().ForEach(
            [&](TileIndex tile, const Matrix4&) { count += tile == marked; });
        // Just one animation on the tile: neither none nor the same one twice.
        EXPECT_EQ(count, 1);
    }
    tool.Tap("buttons/clear");
    EXPECT_FALSE(tool.app.Need<Scenes>().Find<ProgramAnimationTestAuthoring>());
}

TEST(AnimationTool, MovesALargeTreeByAnyOfItsTiles) {
    OpenTool tool("animations");
    const auto& land = tool.Played().Need<MapModel>();
    std::span<const TreeReplacementTile> tree;
    // Goes along the rows from {40, 40} and stops at the first tile that belongs to a group.
    for (TileIndex tile = {40, 40}; tree.empty(); tile.x < 200 ? ++tile.x : (tile.x = 40, ++tile.y))
        tree = land.GetTileReplacementGroup(tile);
    tool.TapAt({800, 400});
    tool.Wait(3);
    const TileIndex last = tree.back().Index;
    // Moves the mark to the tree's last tile, while the check below expects the animation on its
    // first: the tile under the mark stands for the whole tree.
    tool.Tool<ProgramAnimationTestAuthoring>().GetObject().SetPosition(MapAlgorithms::GetTilePositionByTileIndex(last));
    tool.Press('w');
    std::vector<TileIndex> moving;
    tool.app.Need<Scenes>().Root().GetScope().Need<ProgramAnimationPlaySystem>().ForEach(
        [&](TileIndex tile, const Matrix4&) { moving.push_back(tile); });
    EXPECT_THAT(moving, testing::Contains(tree.front().Index));
}

TEST(FrameTool, CopiesTheRecordOfTheMatch) {
    OpenTool tool("frames");
    tool.Tap("copy");
    // Reading the copied text back proves that it is a complete record, not just some text.
    const MatchRecord record = MatchRecord::FromText(tool.screen.Clipboard());
    EXPECT_EQ(record.setup.seed, 3);
    EXPECT_GT(record.frameCount, 0);
}

TEST(ResourceTool, ShowsTheStockByItsNumbers) {
    OpenTool tool("resources");
    tool.Wait(0.2);
    const auto& stock = tool.Played().Need<ResourceModel>();
    std::vector<std::string> lines;
    for (const auto& label : tool.Named("lines").GetAllWithin<Label>()) lines.push_back(label->Text());
    ASSERT_EQ(lines.size(), 10u);
    // A line starts with the resource's index and ends with its count. The name between them is
    // left open.
    EXPECT_THAT(lines[2], MatchesRegex(fmt::format("2 .+: {}", stock.GetResourceList()[2].count)));
    EXPECT_EQ(lines[8], lines[9]);
}

}  // namespace dev_tools_test

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <ctime>
#include <map>
#include <stdexcept>

#include "engine/files/folders.h"
#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/building/placement_rules.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace town_bench {

constexpr int Width = 1280, Height = 720;
constexpr double FrameTime = 1 / 30.0;

// A town of 150 buildings on a land without fog, seen as the demonstration ends. A young one has only buildings of the
// first level, a grown one as many of each of the three.
class Town {
public:
    Town(Screen& screen, int levels) : _app({PackedDataFolder(), ""}, screen, _time) {
        StartView(_app);
        _app.Need<LoadingManager>().SetPreparedMatch({.setup = {.seed = 7, .lesson = {.enemiesCome = false}}});
        _app.Need<Scenes>().Load(MatchSceneName);
        Frame();
        OpenLand();
        Build(levels);
        LetItLive();
        Scene().Need<CameraHolder>().SetCameraDistance(34);
        constexpr int UntilAllIsCalm = 120;  // The choice of the quality as well.
        for (int frame = 0; frame < UntilAllIsCalm; ++frame) Frame();
    }

    void Frame() {
        _time.Advance(FrameTime);
        _app.RunFrame();
    }

    Renderer& GetRenderer() { return _app.Need<Renderer>(); }

private:
    Scope& Scene() { return _app.Need<Scenes>().Root().GetScope(); }
    Match& GetMatch() { return Scene().Need<HostedMatch>().match; }

    void OpenLand() {
        auto& land = GetMatch().Need<MapController>();
        ForEachTile(GetMatch().Need<MapGrid>().Width(), [&](TileIndex tile) { land.UnlockTileByIndex(tile); });
    }

    void Build(int levels) {
        constexpr std::string_view Kinds[] = {"house",        "farmland", "house",      "logging_camp", "house",
                                              "stone_quarry", "house",    "storehouse", "barracks",     "library"};
        constexpr int Count = 150;
        const auto& buildings = GetMatch().Need<BuildingModel>().GetBuildingList();
        while (buildings.size() < Count) {
            const size_t number = buildings.size();
            const std::string key = fmt::format("{}_{}", Kinds[number % std::size(Kinds)], int(number) % levels);
            const auto* config = GetMatch().Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
            GetMatch().Need<BuildingLife>().Add(*config, 0, FindPlace(*config), true);
        }
    }

    // Until its roads are laid and its fields are ripe.
    void LetItLive() {
        GetMatch().Need<GameTimer>().SetTimeFreeze(false);
        GetMatch().Need<BuildingLife>().Recover(*GetMatch().Need<BuildingModel>().GetHeadquarter(Everybody));
        constexpr int Seconds = 232;
        for (int tick = 0; tick < 10 * Seconds; ++tick) {
            GetMatch().Update(0.1);
            GetMatch().Need<Cues>().RaiseOn(Scene().Need<EventBus>());
        }
    }

    // The nearest to the middle.
    TileIndex FindPlace(const BuildingConfig& config) {
        const auto& rules = GetMatch().Get<PlacementRules>();
        const TileIndex middle = GetMatch().Need<MapController>().GetMapCenter();
        TileIndex best;
        ForEachTile(GetMatch().Need<MapGrid>().Width(), [&](TileIndex tile) {
            if (Vector2d::DistanceSqr(tile, middle) < Vector2d::DistanceSqr(best, middle) &&
                rules.CanBuildingBuildAt(tile, config, 0)) {
                best = tile;
            }
        });
        return best;
    }

    ManualTime _time;
    App _app;
};

void MeasureFrames(benchmark::State& state, Town& town) {
    const std::clock_t start = std::clock();
    for (auto _ : state) town.Frame();
    const double seconds = double(std::clock() - start) / CLOCKS_PER_SEC;
    state.counters["all_threads_ms"] = 1000 * seconds / double(state.iterations());
    state.counters["triangles"] = double(town.GetRenderer().TriangleCount());
}

// The match, the people and the list of what is to be drawn.
void FrameWithoutPicture(benchmark::State& state) {
    static Screen screen(Width, Height);
    static Town town(screen, 3);
    MeasureFrames(state, town);
}
BENCHMARK(FrameWithoutPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

// The whole frame by the picture's scale in percent and the size of the shadow map, 0 for none. With hardly a pixel to
// fill, what is left beside the above are culling and vertices.
void Frame(benchmark::State& state) {
    static const auto screen = OpenOffScreen(Width, Height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    static std::map<int, Town> towns;
    const int levels = int(state.range(2));
    Town& town = towns.try_emplace(levels, *screen, levels).first->second;
    Renderer& renderer = town.GetRenderer();
    renderer.renderScale = float(state.range(0)) / 100;
    renderer.shadowMapSize = std::max(1, int(state.range(1)));
    renderer.shadowDistance = state.range(1) > 0 ? 60 : 0;
    renderer.multisampling = false;
    town.Frame();
    MeasureFrames(state, town);
}
BENCHMARK(Frame)
    ->ArgNames({"scale", "shadows", "levels"})
    ->ArgsProduct({{1, 75}, {0, 1024}, {1, 3}})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace town_bench

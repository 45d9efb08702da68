#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <map>
#include <stdexcept>

#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/building/placement_rules.h"
#include "sim/core/cues.h"
#include "sim/core/game_timer.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/battle/crowds/crowds.h"
#include "view/hud/placing/first_place.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"
#include "view/settings/frame_rate_changer.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace town_bench {

constexpr int Width = 1280, Height = 720;
constexpr double FrameTime = 1 / 30.0;

// A town of 150 buildings and `towers` towers. The buildings have levels from 0 to `levels` - 1.
class Town {
public:
    Town(Screen& screen, int levels, int towers = 0) : _app({PackedDataFolder(), _folder.Path()}, screen, _time) {
        StartView(_app);
        _app.Need<LoadingManager>().SetPreparedMatch({.setup = {.seed = 7, .lesson = {.enemiesCome = false}}});
        _app.Need<Scenes>().Load(MatchSceneName);
        Frame();
        OpenLand();
        Build(levels, towers);
        LetItLive();
        Scene().Need<CameraHolder>().SetCameraDistance(34);
        constexpr int UntilAllIsCalm = 120;
        Choose(1);
        for (int frame = 0; frame < UntilAllIsCalm; ++frame) Frame();
    }

    void Frame(double seconds = FrameTime) {
        _time.Advance(seconds);
        _app.RunFrame();
    }

    // Enlarges the horde to `enemies`. With `inView`, they stand all over the picture and fight soldiers.
    void Besiege(int enemies, bool inView) {
        Choose(1);
        if (inView && enemies > 0 && _enemies == 0) RaiseArmy();
        _enemies = std::max(enemies, _enemies);
        _isInView = inView;
        for (int frame = 0; frame < 10; ++frame) {
            ReplaceFallen();
            Frame();
        }
    }

    void ReplaceFallen() {
        int alive = 0;
        MatchQuery<EnemyAttackComponent>(Scene().Need<MatchView>()).ForEach([&](const EnemyAttackComponent& enemy) {
            alive += enemy.Health > 0;
        });
        for (; alive < _enemies; ++alive) {
            constexpr int Kinds = 4;
            GetMatch().Need<EnemySpawnerSystem>().SpawnEnemyById(
                {.EnemyId = _spawned % Kinds,
                 .Position = Standing(NextPlace()),
                 .Buff = {.AttackRate = 0, .HealthRate = 10'000, .MovingSpeedRate = 0},
                 .Direct = true});
        }
    }

    // Replaces the quality that the game has chosen.
    void Choose(int scale) {
        Scene().Need<FrameRateChanger>().SetEnabled(false);
        Renderer& renderer = GetRenderer();
        renderer.renderScale = float(scale) / 100;
        renderer.shadowMapSize = 1024;
        renderer.shadowDistance = scale >= 75 ? 60 : 0;
        renderer.multisampling = false;
        for (RenderFeature& feature : renderer.features) feature.active = false;
        Frame();
    }

    // Lets the game find the quality that this machine can draw. Ends when the picture has been in time for a while.
    void LetTheGameChoose() {
        constexpr double MostSeconds = 9, SecondsInTime = 2;
        Scene().Need<FrameRateChanger>().SetEnabled(true);
        _app.Need<SettingsUtil>().GameSettingsChangedAction.Raise();
        const SteadyTime real;
        for (double played = 0, inTime = 0, lasted = FrameTime; played < MostSeconds && inTime < SecondsInTime;) {
            ReplaceFallen();
            const double start = real.Seconds();
            Frame(lasted);
            lasted = std::max(real.Seconds() - start, FrameTime);
            played += lasted;
            inTime = lasted > FrameTime ? 0 : inTime + lasted;
        }
        Scene().Need<FrameRateChanger>().SetEnabled(false);
    }

    void ShowHud(bool shown) { _app.Need<Scenes>().Find("OverLayCanvas")->SetActive(shown); }

    template <typename Kind>
    int CountSeen() {
        int seen = 0;
        MatchQuery<Entity, Kind>(Scene().Need<MatchView>()).ForEach([&](Entity entity, const Kind&) {
            seen += Scene().Need<Crowds>().Find(entity) != nullptr;
        });
        return seen;
    }

    std::optional<TileIndex> FindFirstPlaceOf(std::string_view building) {
        const auto& rows = GetMatch().Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>();
        return FindFirstPlace(Scene().Need<MatchView>(), *rows.Find(building),
                              GetMatch().Need<MapController>().GetMapCenter() + TileIndex{32, 0});
    }

    Renderer& GetRenderer() { return _app.Need<Renderer>(); }

private:
    Scope& Scene() { return _app.Need<Scenes>().Root().GetScope(); }
    Match& GetMatch() { return Scene().Need<HostedMatch>().match; }

    void OpenLand() {
        auto& land = GetMatch().Need<MapController>();
        ForEachTile(GetMatch().Need<MapGrid>().Width(), [&](TileIndex tile) { land.UnlockTileByIndex(tile); });
    }

    void Build(int levels, int towers) {
        constexpr std::string_view Kinds[] = {"house",        "farmland", "house",      "logging_camp", "house",
                                              "stone_quarry", "house",    "storehouse", "barracks",     "library"};
        const auto& rows = GetMatch().Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>();
        const auto tower = std::ranges::find(rows, BuildingTypeType::ATTACK, &BuildingConfig::building_type);
        for (int i = 0; i < towers; ++i) GetMatch().Need<BuildingLife>().Add(*tower, 0, FindPlace(*tower), true);

        const size_t count = 150 + towers;
        const auto& buildings = GetMatch().Need<BuildingModel>().GetBuildingList();
        while (buildings.size() < count) {
            const size_t number = buildings.size();
            const std::string key = fmt::format("{}_{}", Kinds[number % std::size(Kinds)], int(number) % levels);
            const auto* config = rows.Find(key);
            GetMatch().Need<BuildingLife>().Add(*config, 0, FindPlace(*config), true);
        }
    }

    void RaiseArmy() {
        const auto& army = GetMatch().Need<SoldierModel>();
        for (int group = 0; group < 100 && army.GetAllSoldierList().size() < 100; ++group)
            GetMatch().Need<SoldierGroups>().AddSoldierGroup(group % 4, army.GenerateGroupNameId(), LocalPlayer);
        constexpr int UntilItsMessagesAreGone = 240;
        for (int frame = 0; frame < UntilItsMessagesAreGone; ++frame) Frame();
    }

    // Runs until the roads are laid and the fields are almost ripe.
    void LetItLive() {
        GetMatch().Need<GameTimer>().SetTimeFreeze(false);
        GetMatch().Need<BuildingLife>().Recover(*GetMatch().Need<BuildingModel>().GetHeadquarter(Everybody));
        constexpr int Seconds = 232;
        for (int tick = 0; tick < 10 * Seconds; ++tick) {
            GetMatch().Update(0.1);
            GetMatch().Need<Cues>().RaiseOn(Scene().Need<EventBus>());
        }
    }

    // Returns a place for the next enemy. A place in view is free of obstacles.
    Vector2d NextPlace() {
        const float width = float(GetMatch().Need<MapGrid>().Width());
        const auto& camera = Scene().Need<Camera>();
        while (true) {
            const int i = _spawned++;
            const Vector2 spread = {float(std::fmod(i * 0.7548777, 1)), float(std::fmod(i * 0.5698403, 1))};
            if (!_isInView) return {Fix(width * spread.x), Fix(20 * spread.y)};
            const Ray ray = camera.ScreenToRay({spread.x * Width, spread.y * Height}, {Width, Height});
            const Vector3 at = ray.origin + ray.direction * ((1 - ray.origin.y) / ray.direction.y);
            const Vector2d place = {Fix(at.x), Fix(at.z)};
            if (GetMatch().Need<MapGrid>().IsWalkable(TileAt(place), NavMap::Soldier)) return place;
        }
    }

    // The place nearest to the middle of the town where the building is allowed.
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

    TemporaryFolder _folder;
    ManualTime _time;
    App _app;
    int _enemies = 0, _spawned = 0;
    bool _isInView = false;
};

void MeasureFrames(benchmark::State& state, Town& town) {
    const std::clock_t start = std::clock();
    for (auto _ : state) town.Frame();
    const double seconds = double(std::clock() - start) / CLOCKS_PER_SEC;
    state.counters["all_threads_ms"] = 1000 * seconds / double(state.iterations());
    state.counters["triangles"] = double(town.GetRenderer().TriangleCount());
}

// Measures a frame without drawing: the match, the people and the list of things to draw.
void FrameWithoutPicture(benchmark::State& state) {
    static Screen screen(Width, Height);
    static Town town(screen, 3);
    MeasureFrames(state, town);
}
BENCHMARK(FrameWithoutPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures the search for the place that the game proposes for a new building.
void FirstPlace(benchmark::State& state) {
    static Screen screen(Width, Height);
    static Town town(screen, 3);
    constexpr std::string_view Kinds[] = {"house_0", "farmland_0", "logging_camp_0"};
    const std::string_view kind = Kinds[state.range(0)];
    state.SetLabel(std::string(kind));
    for (auto _ : state) benchmark::DoNotOptimize(town.FindFirstPlaceOf(kind));
}
BENCHMARK(FirstPlace)->DenseRange(0, 2)->Unit(benchmark::kMillisecond);

// Measures the whole frame. The first argument is the picture's scale in percent.
// The second argument is the size of the shadow map, or 0 for no shadows.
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

// Measures frames with and without the interface.
void Hud(benchmark::State& state) {
    static const auto screen = OpenOffScreen(Width, Height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    static Town town(*screen, 3);
    town.Choose(1);
    town.ShowHud(state.range(0));
    for (int frame = 0; frame < 30; ++frame) town.Frame();
    MeasureFrames(state, town);
}
BENCHMARK(Hud)->ArgName("shown")->DenseRange(0, 1)->Iterations(300)->Unit(benchmark::kMillisecond)->UseRealTime();

// Measures a frame with enemies in view. The second argument is the picture's scale in percent.
// If it is 0, the game chooses the quality.
void Siege(benchmark::State& state) {
    static const auto screen = OpenOffScreen(Width, Height);
    if (!screen) throw std::runtime_error("nothing to draw on");
    static Town town(*screen, 3, 30);
    town.Besiege(int(state.range(0)), true);
    const int scale = int(state.range(1));
    scale > 0 ? town.Choose(scale) : town.LetTheGameChoose();
    town.ReplaceFallen();
    MeasureFrames(state, town);
    const int seen = town.CountSeen<EnemyAttackComponent>();
    if (seen < 0.95 * double(state.range(0))) state.SkipWithError("too few of the enemies are seen");
    state.counters["scale"] = town.GetRenderer().renderScale;
    state.counters["shadows"] = town.GetRenderer().shadowDistance > 0;
    state.counters["enemies_seen"] = seen;
    state.counters["soldiers_seen"] = town.CountSeen<SoldierComponentData>();
}
BENCHMARK(Siege)
    ->ArgNames({"enemies", "scale"})
    ->Args({0, 75})
    ->Args({1000, 75})
    ->Args({2400, 75})
    ->Args({2400, 0})
    ->Args({5000, 0})
    ->Iterations(30)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

// Measures a frame without a tick, while all enemies are out of view.
void HordeOutOfView(benchmark::State& state) {
    Screen screen(Width, Height);
    Town town(screen, 1);
    town.Besiege(int(state.range(0)), false);
    for (auto _ : state) town.Frame(0);
}
BENCHMARK(HordeOutOfView)->Arg(0)->Arg(10'000)->Iterations(200)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace town_bench

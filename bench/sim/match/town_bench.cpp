/*
 * Times work that grows with the size of a town: a tick, the recommendation of a place for a new
 * building, and the storing of a save. Each benchmark builds its own LargeTown, which is the same
 * every time because the seed and the layout are fixed.
 */
#include <benchmark/benchmark.h>

#include "sim/bench_app.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_life.h"
#include "sim/building/building_worth.h"
#include "sim/building/placement_rules.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

namespace town_bench {

// A large town, whose buildings are finished, damaged or still to be built.
struct LargeTown {
    LargeTown() {
        match.emplace(app, MatchSetup{.seed = 7, .lesson = {.enemiesCome = false}}, server);
        match->Start();
        match->Need<GameTimer>().SetTimeFreeze(false);
        // The land is opened and levelled before the first Add, so that the generated terrain has
        // no say in the layout.
        std::ranges::fill(match->Need<MapGrid>().state.Values(), TileState::Unlocked);
        std::ranges::fill(match->Need<MapGrid>().terrain.Values(), TileType::LAND);
        const char* keys[] = {"house_0", "farmland_0", "house_0", "storehouse_0", "arrow_tower", "library_0"};
        // Buildings stand 4 tiles apart in 25 rows of 40, down to y = 96. The walls follow from y
        // = 104, side by side in rows of 160.
        for (int place = 0; place < 1000; ++place) Add(keys[place % 6], {place % 40 * 4, place / 40 * 4});
        for (int place = 0; place < 500; ++place) Add("wall_0", {place % 160, 104 + place / 160 * 2});
    }

    void Add(const char* key, TileIndex offset) {
        const TileIndex tile = offset + TileIndex{35, 35};
        // Keeps a building that already has this index.
        if (match->Need<BuildingModel>().GetBuildingDaoByIndex(tile)) return;
        // The column decides the condition: x = 0 is still to be built, x = 4 is finished but has
        // 1 health, and x = 8 is finished and whole.
        BuildingDao& building = match->Need<BuildingLife>().Add(Config(key), 0, tile, offset.x % 3 > 0);
        if (offset.x % 3 == 1) building.SetHealth(1);
    }
    const BuildingConfig& Config(const char* key) {
        return *match->Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    }

    BenchApp app;
    LocalServer server;
    // Comes last, so that it is destroyed before the app and the server it uses.
    std::optional<Match> match;
};

void TickOfALargeTown(benchmark::State& state) {
    LargeTown town;
    for (auto _ : state) town.match->Update(0.1);
}
BENCHMARK(TickOfALargeTown)->Unit(benchmark::kMicrosecond)->Iterations(5000);

void RecommendTheNextPlace(benchmark::State& state, const char* key) {
    LargeTown town;
    PlacementRules& rules = town.match->Get<PlacementRules>();
    const BuildingConfig& config = town.Config(key);
    // The search starts at offset (80, 50), amid the buildings. Nothing is built on the result, so
    // each round sees the same town.
    for (auto _ : state) benchmark::DoNotOptimize(rules.RecommendBuildingIndex(config, {115, 85}, TileIndex{1, 0}));
}
BENCHMARK_CAPTURE(RecommendTheNextPlace, house, "house_0")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(RecommendTheNextPlace, farm, "farmland_0")->Unit(benchmark::kMicrosecond);

// Measures the part of a save that runs on the main thread.
void StoreALargeTown(benchmark::State& state) {
    LargeTown town;
    for (auto _ : state) town.match->Need<EventBus>().Dispatch<SERIALIZE_MONO_SAVE>();
}
BENCHMARK(StoreALargeTown)->Unit(benchmark::kMicrosecond);

}  // namespace town_bench

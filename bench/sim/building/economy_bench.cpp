/*
 * Times one economy tick in a town of 150 or 1500 buildings while one of them keeps changing. The
 * setup adds the buildings to the model and reports each to the economy as finished. Each round
 * then toggles the last one, ticks, and reads the wood speed.
 */
#include <benchmark/benchmark.h>

#include "sim/bench_app.h"
#include "sim/building/resource_controller.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

namespace economy_bench {

// Stops and restarts a building in each round, to invalidate the cached production.
void EconomyOfATownInWhichSomethingChanges(benchmark::State& state) {
    BenchApp app;
    LocalServer server;
    Match match(app, {}, server);
    match.Start();

    auto& economy = match.Need<ResourceController>();
    const auto& table = match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>();
    const char* keys[] = {"farmland_0", "wall_0", "logging_camp_0", "house_0", "wall_0", "stone_quarry_0"};
    BuildingDao* building = nullptr;
    for (int place = 0; place < state.range(0); ++place) {
        const TileIndex index = {place % 40 * 4 + 1, place / 40 * 4};  // Never the headquarters' index, which is taken.
        // Every 20th place gets a storehouse, so 150 places hold 8 of them; the others cycle
        // through the six keys.
        const char* key = place % 20 == 0 ? "storehouse_0" : keys[place % 6];
        building = match.Need<BuildingModel>().AddBuildingByConfig(*table.Find(key), 0, index);
        economy.OnBuildingBuildFinished(*building, 1);
    }
    for (auto _ : state) {
        // This is the last building added, a stone quarry for both arguments (149 % 6 and 1499 % 6
        // are 5).
        economy.OnBuildingStopWorking(*building);
        economy.OnBuildingRecoverWorking(*building);
        economy.OnFixedUpdate(0, Fix::PointOne);
        benchmark::DoNotOptimize(economy.GetResProductionSpeed("wood"));
    }
}
BENCHMARK(EconomyOfATownInWhichSomethingChanges)->Arg(150)->Arg(1500)->Unit(benchmark::kMicrosecond);

}  // namespace economy_bench

/*
 * Times the making of a match for each of three land generators, and the search for a soldier's
 * path from one corner of such a map to the opposite one. The seed is fixed, so runs can be
 * compared.
 */
#include <benchmark/benchmark.h>

#include "sim/bench_app.h"
#include "sim/map/flow_fields.h"
#include "sim/map/navigation.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

namespace land_bench {

MatchSetup Setup(int64_t generator) { return {.generatorIndex = int(generator), .seed = 7}; }

void MakeMatchWithItsLand(benchmark::State& state) {
    BenchApp app;
    for (auto _ : state) {
        // The server and the match are made and destroyed inside the timed round; only the app is
        // shared.
        LocalServer server;
        Match match(app, Setup(state.range(0)), server);
        benchmark::DoNotOptimize(match);
    }
}
BENCHMARK(MakeMatchWithItsLand)->ArgName("generator")->DenseRange(0, 2)->Unit(benchmark::kMillisecond);

void FindPathAcross(benchmark::State& state) {
    BenchApp app;
    LocalServer server;
    Match match(app, Setup(state.range(0)), server);
    auto& grid = match.Need<MapGrid>();
    // The second argument opens all tiles, to compare with the generator's own locked ones.
    if (state.range(1)) std::ranges::fill(grid.state.Values(), TileState::Unlocked);
    const int last = grid.Width() - 1;
    for (auto _ : state) {
        benchmark::DoNotOptimize(match.Need<Navigation>().GetPathFromToInMap({0, 0}, {last, last}, NavMap::Soldier));
    }
}
BENCHMARK(FindPathAcross)
    ->ArgNames({"generator", "unlocked"})
    ->ArgsProduct({{0, 1, 2}, {0, 1}})
    ->Unit(benchmark::kMicrosecond);

}  // namespace land_bench

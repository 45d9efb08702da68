/*
 * Times two small costs of a match: a tick without buildings added or enemies coming, and a
 * command's way to bytes and back.
 */
#include <benchmark/benchmark.h>

#include "sim/bench_app.h"
#include "sim/commands/commands.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

namespace match_bench {

void EmptyTicks(benchmark::State& state) {
    BenchApp app;
    LocalServer server;
    Match match(app, {.lesson = {.enemiesCome = false}}, server);
    match.Start();
    for (auto _ : state) match.Update(0.1);
    // Reports ticks per second.
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EmptyTicks);

void CommandThereAndBack(benchmark::State& state) {
    // Only the length of the list matters here; its tiles keep their default value.
    const AddBuildingList command{.configId = 5, .indexList = std::vector<TileIndex>(size_t(state.range(0)))};
    for (auto _ : state) {
        benchmark::DoNotOptimize(CommandMessage::FromBytes<AddBuildingList>(CommandMessage::ToBytes(command)));
    }
}
BENCHMARK(CommandThereAndBack)->Arg(1)->Arg(100);

}  // namespace match_bench

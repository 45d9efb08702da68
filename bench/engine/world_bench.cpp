#include <benchmark/benchmark.h>

#include "engine/ecs/query.h"

namespace {

constexpr int Million = 1'000'000;

struct Position {
    int64_t x = 0, y = 0;
};
struct Speed {
    int64_t x = 1, y = 1;
};
struct Health {
    int64_t value = 100;
};

void AddColumns(benchmark::State& state) {
    JobWorkers workers(int(state.range(0)));
    AwakeWorkers awake(workers);
    World world(workers);
    world.CreateMany(Million, Position(), Speed());
    Query<Position, const Speed> movers(world);
    for (auto _ : state) {
        movers.ForEachParallel([](Position& position, const Speed& speed) {
            position.x += speed.x;
            position.y += speed.y;
        });
    }
    state.SetItemsProcessed(state.iterations() * Million);
}
BENCHMARK(AddColumns)->ArgName("workers")->Arg(1)->Arg(8)->UseRealTime();

void CreateOneByOne(benchmark::State& state) {
    JobWorkers workers(1);
    for (auto _ : state) {
        World world(workers);
        for (int i = 0; i < Million; ++i) world.Create(Position(), Speed(), Health());
    }
    state.SetItemsProcessed(state.iterations() * Million);
}
BENCHMARK(CreateOneByOne);

void CreateInBulk(benchmark::State& state) {
    JobWorkers workers(1);
    for (auto _ : state) {
        World world(workers);
        world.CreateMany(Million, Position(), Speed(), Health());
    }
    state.SetItemsProcessed(state.iterations() * Million);
}
BENCHMARK(CreateInBulk);

}  // namespace

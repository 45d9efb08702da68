#include <benchmark/benchmark.h>

#include "engine/ecs/query.h"

namespace world_bench {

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

// In a world that has held as many before, as it has in the middle of a match: fresh memory costs more than all else.
template <typename Create>
void CreateMillion(benchmark::State& state, Create create) {
    JobWorkers workers(1);
    World world(workers);
    Query<const Entity> all(world);
    const auto destroyAll = [&] {
        std::vector<Entity> entities;
        all.ForEach([&](Entity entity) { entities.push_back(entity); });
        for (const Entity entity : entities) world.Destroy(entity);
    };
    create(world);
    destroyAll();
    for (auto _ : state) {
        create(world);
        state.PauseTiming();
        destroyAll();
        state.ResumeTiming();
    }
    state.SetItemsProcessed(state.iterations() * Million);
}

void CreateOneByOne(benchmark::State& state) {
    CreateMillion(state, [](World& world) {
        for (int i = 0; i < Million; ++i) world.Create(Position(), Speed(), Health());
    });
}
BENCHMARK(CreateOneByOne);

void CreateInBulk(benchmark::State& state) {
    CreateMillion(state, [](World& world) { world.CreateMany(Million, Position(), Speed(), Health()); });
}
BENCHMARK(CreateInBulk);

}  // namespace world_bench

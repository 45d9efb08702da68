#include <benchmark/benchmark.h>

#include <random>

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

template <int>
struct Mark {};

template <int... Kinds>
Entity CreateKind(World& world, int kind, std::integer_sequence<int, Kinds...>) {
    Entity entity;
    ((kind == Kinds ? entity = world.Create(Position(), Speed(), Health(), Mark<Kinds>()) : entity), ...);
    return entity;
}

// Imitates a battle tick's work on entities: some are created and destroyed, and 29 systems visit them all.
void PassesOverMixedTables(benchmark::State& state) {
    JobWorkers workers(int(state.range(1)));
    AwakeWorkers awake(workers);
    World world(workers);
    std::minstd_rand random;
    const auto create = [&] {
        return CreateKind(world, int(random() / 8 % state.range(0)), std::make_integer_sequence<int, 8>());
    };
    std::vector<Entity> entities(10'000);
    std::ranges::generate(entities, create);
    std::vector systems(29, Query<Position, const Speed>(world));
    for (auto _ : state) {
        for (int deaths = 0; deaths < 20; ++deaths) {
            Entity& entity = entities[random() % entities.size()];
            world.Destroy(entity);
            entity = create();
        }
        for (auto& movers : systems) {
            movers.ForEachParallel([](Position& position, const Speed& speed) {
                position.x += speed.x;
                position.y += speed.y;
            });
        }
    }
}
BENCHMARK(PassesOverMixedTables)
    ->ArgNames({"tables", "workers"})
    ->ArgsProduct({{1, 4, 8}, {1, 8}})
    ->UseRealTime()
    ->Unit(benchmark::kMicrosecond);

// Measures `create` in a world whose memory is already allocated.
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

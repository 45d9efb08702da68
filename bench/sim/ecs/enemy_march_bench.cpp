#include <benchmark/benchmark.h>

#include <optional>

#include "sim/bench_app.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/movement/local_avoid_system.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/open_plain.h"

namespace enemy_march_bench {

struct Plain {
    static constexpr int Width = OpenPlain::Width;

    explicit Plain(int workers = 1) : app(workers) {}

    // Places enemies close together around the middle of the map, in rows of a hundred.
    void SpawnCrowd(int count) {
        auto& spawner = match.Need<EnemySpawnerSystem>();
        for (int i = 0; i < count; ++i) {
            const Vector2d offset = Vector2d(i % 100 - 50, i / 100 - count / 200) * Fix(0.55);
            spawner.SpawnEnemyById({.Position = Standing(Vector2d(Width / 2, Width / 2) + offset)});
        }
    }

    BenchApp app;
    LocalServer server;
    Match match{app, OpenPlain(), server};
};

// Runs the systems that keep enemies apart, for a crowd of 10,000.
void Avoidance(benchmark::State& state) {
    Plain plain(int(state.range(0)));
    plain.SpawnCrowd(10000);
    auto& division = plain.match.Need<EnemySpaceDivisionSystem>();
    auto& avoidance = plain.match.Need<LocalAvoidSystem>();
    const AwakeWorkers awake(plain.app.Need<JobWorkers>());
    const auto tick = [&] {
        division.OnFixedUpdate(0, Fix::PointOne);
        avoidance.OnFixedUpdate(0, Fix::PointOne);
    };
    for (int i = 0; i < 50; ++i) tick();
    for (auto _ : state) tick();
}
BENCHMARK(Avoidance)->ArgName("workers")->Arg(1)->Arg(8)->Iterations(50)->UseRealTime()->Unit(benchmark::kMillisecond);

void SpawnEnemies(benchmark::State& state) {
    std::optional<Plain> plain;
    for (auto _ : state) {
        state.PauseTiming();
        plain.emplace();
        state.ResumeTiming();
        plain->SpawnCrowd(int(state.range(0)));
    }
}
BENCHMARK(SpawnEnemies)->Arg(2400)->Iterations(10)->Unit(benchmark::kMillisecond);

// Measures the part of a save that runs on the main thread.
void SaveOfEnemies(benchmark::State& state) {
    Plain plain;
    plain.SpawnCrowd(int(state.range(0)));
    plain.match.Need<LocalAvoidSystem>().OnFixedUpdate(0, Fix::PointOne);  // Gives the enemies headings.
    for (auto _ : state) benchmark::DoNotOptimize(RunSave(plain.match.Save()));
}
BENCHMARK(SaveOfEnemies)->Arg(10000)->Unit(benchmark::kMillisecond);

}  // namespace enemy_march_bench

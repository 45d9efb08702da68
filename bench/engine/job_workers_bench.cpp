#include <benchmark/benchmark.h>

#include <thread>

#include "engine/job/job_workers.h"
#include "engine/job/parallel_list.h"

namespace job_workers_bench {

void EmptyPass(benchmark::State& state) {
    JobWorkers workers(int(state.range(0)));
    AwakeWorkers awake(workers);
    for (auto _ : state) workers.Run(5000, [](int, int) {});
}
BENCHMARK(EmptyPass)->ArgName("workers")->Arg(1)->Arg(2)->Arg(4)->Arg(8)->UseRealTime();

void EmptyPassOfSleepers(benchmark::State& state) {
    JobWorkers workers(8);
    for (auto _ : state) {
        workers.Run(5000, [](int, int) {});
        state.PauseTiming();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        state.ResumeTiming();
    }
}
BENCHMARK(EmptyPassOfSleepers)->UseRealTime();

void AppendToList(benchmark::State& state) {
    JobWorkers workers(int(state.range(0)));
    AwakeWorkers awake(workers);
    ParallelList<int64_t> list;
    for (auto _ : state) {
        list.Clear();
        workers.Run(20000, [&](int first, int last) {
            for (int i = first; i < last; ++i) list.Append(i);
        });
        benchmark::DoNotOptimize(list);
    }
    state.SetItemsProcessed(state.iterations() * 20000);
}
BENCHMARK(AppendToList)->ArgName("workers")->Arg(1)->Arg(8)->UseRealTime();

}  // namespace job_workers_bench

#include <benchmark/benchmark.h>

#include "engine/event/event_bus.h"

namespace event_bus_bench {

struct CountArg {
    int count = 0;
};
struct COUNT : EventWith<CountArg> {};

void DispatchToOneListener(benchmark::State& state) {
    EventBus bus;
    Owner owner;
    bus.Listen<COUNT>(owner, [](CountArg& argument) { ++argument.count; });
    CountArg argument;
    for (auto _ : state) {
        bus.Dispatch<COUNT>(argument);
        benchmark::DoNotOptimize(argument.count);
    }
}
BENCHMARK(DispatchToOneListener);

}  // namespace event_bus_bench

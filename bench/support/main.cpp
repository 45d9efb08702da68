// The main() of every benchmark program. What logs an error measures something else than it should, and ends with 1.

#include <benchmark/benchmark.h>

#include "engine/program/program.h"

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    return RunProgram("", count, arguments,
                      [](const Options&) { return benchmark::RunSpecifiedBenchmarks() > 0 ? 0 : 2; });
}

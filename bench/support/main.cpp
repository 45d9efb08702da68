// The main() of every benchmark program. It fails if an error was logged.

#include <benchmark/benchmark.h>

#include "engine/program/program.h"

int main(int count, char** arguments) {
    benchmark::Initialize(&count, arguments);
    return RunProgram("", count, arguments,
                      [](const Options&) { return benchmark::RunSpecifiedBenchmarks() > 0 ? 0 : 2; });
}

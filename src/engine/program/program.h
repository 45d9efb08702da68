#pragma once

#include <functional>
#include <string_view>

#include "engine/base/log.h"
#include "engine/program/options.h"

// The main() of every program: reads the command line by the usage text, answers --help with that text, and runs
// `work`. The log is printed from `leastPrinted` up, and whole after --verbose. The exit code is RunWatchingErrors'.
int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work,
               LogLevel leastPrinted = LogLevel::Info);

// The exit code of `work`, but 1 instead of 0 if an error was logged meanwhile. What it throws is printed and gives 2.
int RunWatchingErrors(const std::function<int()>& work, LogLevel leastPrinted = LogLevel::Info);

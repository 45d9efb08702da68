#pragma once

#include <functional>
#include <string_view>

#include "engine/program/options.h"

// The main() of every program: reads the command line by the usage text, answers --help with that text, and runs
// `work`, with the log's traces after --verbose. The exit code is the one of RunWatchingErrors.
int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work);

// The exit code of `work`, but 1 instead of 0 if an error was logged meanwhile. What it throws is printed and gives 2.
int RunWatchingErrors(const std::function<int()>& work, bool printsTraces = false);

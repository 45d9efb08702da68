#pragma once

#include <functional>
#include <string_view>

#include "engine/base/log.h"
#include "engine/program/options.h"

// Whether logged errors make a program exit with 1 instead of 0.
enum class LoggedErrors { MakeItFail, AreOnlyLogged };

// The main() of every program: reads the command line by the usage text, answers --help, and runs `work`. Prints the
// log from `leastPrinted` up, or all of it with --verbose. Returns the exit code.
int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work,
               LogLevel leastPrinted = LogLevel::Info, LoggedErrors loggedErrors = LoggedErrors::MakeItFail);

// Returns the exit code of `work`. If `work` throws, prints the exception and returns 2. With MakeItFail, returns 1
// instead of 0 if errors were logged.
int RunWatchingErrors(const std::function<int()>& work, LogLevel leastPrinted = LogLevel::Info,
                      LoggedErrors loggedErrors = LoggedErrors::MakeItFail);

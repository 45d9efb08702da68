#pragma once

#include <functional>
#include <string_view>

#include "engine/base/log.h"
#include "engine/program/options.h"

// Whether a program that has logged an error ends with 1 in place of 0. A service that runs for weeks does not.
enum class LoggedErrors { MakeItFail, AreOnlyLogged };

// The main() of every program: reads the command line by the usage text, answers --help with that text, and runs
// `work`. The log is printed from `leastPrinted` up, and whole after --verbose. The exit code is RunWatchingErrors'.
int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work,
               LogLevel leastPrinted = LogLevel::Info, LoggedErrors loggedErrors = LoggedErrors::MakeItFail);

// Returns the exit code of `work`, with `loggedErrors` taken into account. An exception is printed and gives 2.
int RunWatchingErrors(const std::function<int()>& work, LogLevel leastPrinted = LogLevel::Info,
                      LoggedErrors loggedErrors = LoggedErrors::MakeItFail);

#pragma once

#include <functional>
#include <string_view>

#include "engine/base/log.h"
#include "engine/program/options.h"

// Whether logged errors make a program exit with 1 instead of 0.
enum class LoggedErrors { MakeItFail, AreOnlyLogged };

// The main() of a program. Reads the command line, runs `work` and returns the exit code.
int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work,
               LogLevel leastPrinted = LogLevel::Info, LoggedErrors loggedErrors = LoggedErrors::MakeItFail);

// Returns the exit code of `work`, or 2 if it throws. With MakeItFail, logged errors turn 0 into 1.
int RunWatchingErrors(const std::function<int()>& work, LogLevel leastPrinted = LogLevel::Info,
                      LoggedErrors loggedErrors = LoggedErrors::MakeItFail);

#include "engine/program/program.h"

#include <algorithm>
#include <atomic>
#include <cstdio>

int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work,
               LogLevel leastPrinted) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0 || std::ranges::count(words, "-h") > 0) {
        fmt::print("{}\nWith --verbose it prints all of its log.\n", usage);
        return 0;
    }
    if (std::erase(words, "--verbose") > 0) leastPrinted = LogLevel::Trace;
    return RunWatchingErrors([&] { return work(Options(usage, words)); }, leastPrinted);
}

int RunWatchingErrors(const std::function<int()>& work, LogLevel leastPrinted) {
    std::atomic<int> errors = 0;
    const LogTap counter([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) ++errors;
        if (level >= leastPrinted) PrintLogLine(level, text);
    });
    try {
        const int exitCode = work();
        if (errors == 0) return exitCode;
        fmt::print(stderr, "errors logged: {}\n", errors.load());
        return std::max(exitCode, 1);
    } catch (const std::exception& failure) {
        PrintLogLine(LogLevel::Error, failure.what());
        return 2;
    }
}

#include "engine/program/program.h"

#include <algorithm>
#include <atomic>
#include <cstdio>

#include "engine/base/log.h"

int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0 || std::ranges::count(words, "-h") > 0) {
        fmt::print("{}\n", usage);
        return 0;
    }
    return RunWatchingErrors([&] { return work(Options(usage, words)); });
}

int RunWatchingErrors(const std::function<int()>& work) {
    std::atomic<int> errors = 0;
    const LogTap counter([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) ++errors;
        PrintLogLine(level, text);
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

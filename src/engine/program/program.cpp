#include "engine/program/program.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <unistd.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <atomic>
#include <cstdio>

namespace {

// A write to a closed pipe fails, instead of ending the program.
void OutliveReaders() {
    signal(SIGPIPE, [](int) {});  // Not SIG_IGN, because programs that this one starts would inherit it.
    int lowestFree = 0;           // Reopens closed standard streams. Otherwise, a file would take their place.
    do {
        lowestFree = open("/dev/null", O_RDWR);
    } while (lowestFree >= 0 && lowestFree <= STDERR_FILENO);
    if (lowestFree >= 0) close(lowestFree);
}

// False while nobody reads the log, as when its pipe is full or Ctrl-S holds its terminal. Writing would then block
// each thread that logs. A reader who has kept up so far gets a second.
bool IsLogRead(bool hasKeptUp) {
    constexpr int Patience = 1000;  // In milliseconds.
    pollfd log{.fd = STDERR_FILENO, .events = POLLOUT, .revents = 0};
    return poll(&log, 1, hasKeptUp ? Patience : 0) != 0;
}

// Keeps freed memory for reuse, because fresh pages are slow on virtual machines.
void KeepFreedMemory() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 64 << 20);
    mallopt(M_TRIM_THRESHOLD, 32 << 20);
#endif
}

}  // namespace

int RunProgram(std::string_view usage, int count, char** arguments, const std::function<int(const Options&)>& work,
               LogLevel leastPrinted, LoggedErrors loggedErrors) {
    OutliveReaders();
    KeepFreedMemory();
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0 || std::ranges::count(words, "-h") > 0) {
        fmt::print("{}\n--verbose prints the whole log.\n", usage);
        return 0;
    }
    if (std::erase(words, "--verbose") > 0) leastPrinted = LogLevel::Trace;
    return RunWatchingErrors([&] { return work(Options(usage, words)); }, leastPrinted, loggedErrors);
}

int RunWatchingErrors(const std::function<int()>& work, LogLevel leastPrinted, LoggedErrors loggedErrors) {
    std::atomic<bool> hasKeptUp = true;
    const auto print = [&](LogLevel level, std::string_view text) {
        if (IsLogRead(hasKeptUp)) {
            PrintLogLine(level, text);
        } else {
            hasKeptUp = false;
        }
    };
    std::atomic<int> errors = 0;
    const LogTap counter([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) ++errors;
        if (level >= leastPrinted) print(level, text);
    });
    try {
        const int exitCode = work();
        if (errors == 0) return exitCode;
        print(LogLevel::Info, fmt::format("errors logged: {}", errors.load()));
        return loggedErrors == LoggedErrors::MakeItFail ? std::max(exitCode, 1) : exitCode;
    } catch (const std::exception& failure) {
        print(LogLevel::Error, failure.what());
        return 2;
    }
}

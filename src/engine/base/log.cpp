#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

namespace {

// The process's one console; the only state in the game that no scope owns.
std::recursive_mutex console;
LogTap* newestTap = nullptr;

const char* Prefix(LogLevel level) {
    switch (level) {
        case LogLevel::Trace:
        case LogLevel::Info:
            return "";
        case LogLevel::Warning:
            return "warning: ";
        case LogLevel::Error:
            return "error: ";
    }
    return "";
}

}  // namespace

void LogText(LogLevel level, std::string_view text) {
    std::lock_guard lock(console);
    if (newestTap) {
        newestTap->_sink(level, text);
        return;
    }
    if (level != LogLevel::Trace) PrintLogLine(level, text);
}

void PrintLogLine(LogLevel level, std::string_view text) { fmt::print(stderr, "{}{}\n", Prefix(level), text); }

LogTap::LogTap(Sink sink) : _sink(std::move(sink)) {
    std::lock_guard lock(console);
    _previous = newestTap;
    newestTap = this;
}

LogTap::~LogTap() {
    std::lock_guard lock(console);
    newestTap = _previous;
}

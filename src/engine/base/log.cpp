/*
 * Passes each log line to the listeners, and then either to the newest tap or to the console. One
 * lock covers all of this, so lines from several threads are handled one after another. Taps form
 * a chain through `_previous`, so they must end in the reverse order of their creation.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

namespace {

// Guards the taps and the listeners.
std::recursive_mutex console;
LogTap* newestTap = nullptr;
std::vector<const LogTap::Sink*> logListeners;
bool tellingListeners = false;

void TellListeners(LogLevel level, std::string_view text) {
    // A trace returns before the flag is touched. For other levels, a flag that is already set
    // means that a listener is logging, and telling the listeners again would recurse without end.
    if (level == LogLevel::Trace || std::exchange(tellingListeners, true)) return;
    // Counts by index because a listener may add another one during the loop, which can move the
    // vector's contents.
    for (size_t next = 0; next < logListeners.size(); ++next) {
        try {
            (*logListeners[next])(level, text);
        } catch (const std::exception& failure) {
            LogWarning("A listener of the log failed: {}", failure.what());
        }
    }
    tellingListeners = false;
}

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
    // The mutex is recursive because a listener or sink may log from inside this call.
    std::lock_guard lock(console);
    TellListeners(level, text);
    if (newestTap) {
        newestTap->_sink(level, text);
        return;
    }
    if (level != LogLevel::Trace) PrintLogLine(level, text);
}

// Ignores write errors, for which fmt::print would throw.
void PrintLogLine(LogLevel level, std::string_view text) {
    const std::string line = fmt::format("{}{}\n", Prefix(level), text);
    std::fwrite(line.data(), 1, line.size(), stderr);
}

LogTap::LogTap(Sink sink) : _sink(std::move(sink)) {
    std::lock_guard lock(console);
    _previous = newestTap;
    newestTap = this;
}

LogTap::~LogTap() {
    std::lock_guard lock(console);
    newestTap = _previous;
}

LogListener::LogListener(LogTap::Sink sink) : _sink(std::move(sink)) {
    std::lock_guard lock(console);
    logListeners.push_back(&_sink);
}

LogListener::~LogListener() {
    std::lock_guard lock(console);
    std::erase(logListeners, &_sink);
}

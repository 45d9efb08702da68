#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

#include "settings.h"

// One line a call, to the standard error stream. Callable from every thread.
// A line never holds a password, a key or a session token.
enum class LogLevel { Trace, Info, Warning, Error };

void LogText(LogLevel level, std::string_view text);

// Writes a line to the console, past all taps. For taps that only look on.
void PrintLogLine(LogLevel level, std::string_view text);

// For what happens all the time. It is written in every build, but only taps get it: the console is spared.
template <typename... Arguments>
void LogTrace(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    LogText(LogLevel::Trace, fmt::format(format, std::forward<Arguments>(arguments)...));
}

template <typename... Arguments>
void LogInfo(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    LogText(LogLevel::Info, fmt::format(format, std::forward<Arguments>(arguments)...));
}

template <typename... Arguments>
void LogWarning(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    LogText(LogLevel::Warning, fmt::format(format, std::forward<Arguments>(arguments)...));
}

template <typename... Arguments>
void LogError(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    LogText(LogLevel::Error, fmt::format(format, std::forward<Arguments>(arguments)...));
}

// For what a release build does not log at all.
template <typename... Arguments>
void LogDebugBuildOnly(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    if constexpr (Settings::DebugBuild) LogInfo(format, std::forward<Arguments>(arguments)...);
}

// While it lives, the lines go to `sink` instead, the newest tap first: for tests and for tools that show the log.
class LogTap {
public:
    using Sink = std::function<void(LogLevel, std::string_view)>;

    explicit LogTap(Sink sink);
    ~LogTap();
    LogTap(const LogTap&) = delete;
    LogTap& operator=(const LogTap&) = delete;

private:
    friend void LogText(LogLevel level, std::string_view text);
    Sink _sink;
    LogTap* _previous;
};

// While it lives, it hears the lines of the whole process but the traces, on the thread that logs them and one at a
// time. It takes none from the console or a tap. What it logs itself, no listener hears.
class LogListener {
public:
    explicit LogListener(LogTap::Sink sink);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;

private:
    LogTap::Sink _sink;
};

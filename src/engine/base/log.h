#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

#include "settings.h"

// Log lines go to the standard error stream. Every thread may log.
// Never log a password, a key or a session token.
enum class LogLevel { Trace, Info, Warning, Error };

void LogText(LogLevel level, std::string_view text);

// Writes a line to the console, even if there is a LogTap.
void PrintLogLine(LogLevel level, std::string_view text);

// For frequent messages. A LogTap gets them, but the console does not.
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

template <typename... Arguments>
void LogDebugBuildOnly(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    if constexpr (Settings::DebugBuild) LogInfo(format, std::forward<Arguments>(arguments)...);
}

// Sends log lines to `sink` instead of the console. Only the newest tap gets them.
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

// Hears log lines one at a time, on the thread that logs them.
// Does not hear traces, or lines that a listener logs itself.
class LogListener {
public:
    explicit LogListener(LogTap::Sink sink);
    ~LogListener();
    LogListener(const LogListener&) = delete;
    LogListener& operator=(const LogListener&) = delete;

private:
    LogTap::Sink _sink;
};

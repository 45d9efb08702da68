#include "online/platform/kit/log/log_utils.h"

#include <algorithm>
#include <condition_variable>
#include <fstream>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "engine/files/folders.h"
#include "engine/text/base64.h"
#include "engine/text/unicode.h"

LogUtils::LogUtils(Scope& app)
    : _logPath(app.Need<Folders>().persistent / "mt"), _backupPath(_logPath.native() + "_last") {}

void LogUtils::SetLogEnbale(const std::string& moduleName, bool state) {
    _silentModules.erase(moduleName);
    if (!state) _silentModules.insert(moduleName);
}

void LogUtils::ShowLog(const std::string& moduleName, std::string_view msg) const {
    if (!_silentModules.contains(moduleName)) LogInfo("[MT] {} {}", moduleName, msg);
}

void LogUtils::ShowLog(std::string_view msg) const {
    if (enabled) LogInfo("{}", msg);
}

void LogUtils::StartLogCache(int cacheInterval, int64_t cacheSize) {
    {
        std::lock_guard lock(_mutex);
        _cache.interval = std::max(cacheInterval, 1);
        _cache.maxSize = cacheSize;
        _cache.capturing |= !_listener;
    }
    if (_listener) return LogInfo("[MT] LogCache Has Enabled");
    Guarded("The log cache does not start", [&] {
        create_directories(_logPath.parent_path());
        if (exists(_logPath)) std::filesystem::rename(_logPath, _backupPath);
        _listener.emplace([this](LogLevel, std::string_view line) { Capture(line); });
        _writer = std::jthread([this](const std::stop_token& stop) { KeepWriting(stop); });
    });
}

void LogUtils::StopLogCache() {
    _listener.reset();
    _writer = {};
}

void LogUtils::ClearLogCache() {
    StopLogCache();
    try {
        std::filesystem::remove(_logPath);
        std::filesystem::remove(_backupPath);
    } catch (const std::exception& failure) {
        LogWarning("Exception occurred when trying to clear log cache: {}", failure.what());
    }
}

// Passes the line to the writer's thread.
void LogUtils::Capture(std::string_view line) {
    std::lock_guard lock(_mutex);
    if (_cache.capturing) _cache.lines.append(line).append("\n\n");
}

void LogUtils::KeepWriting(const std::stop_token& stop) {
    std::condition_variable_any pause;
    while (Write(TakeCaptured())) {
        std::unique_lock lock(_mutex);
        pause.wait_for(lock, stop, std::chrono::milliseconds(_cache.interval), [] { return false; });
        lock.unlock();
        if (!stop.stop_requested()) continue;
        LogWarning("[MT] Waiting cancelled.");
        break;
    }
    std::lock_guard lock(_mutex);
    _cache.capturing = false;
    _cache.lines = std::string();
}

LogUtils::Cache LogUtils::TakeCaptured() {
    std::lock_guard lock(_mutex);
    return {_cache.capturing, std::exchange(_cache.lines, {}), _cache.interval, _cache.maxSize};
}

bool LogUtils::Write(const Cache& taken) {
    const int64_t size = 2 * std::ssize(ToUtf16(taken.lines));
    if (_hasCacheCount + size >= taken.maxSize) {
        LogInfo("[MT] Has Cache Limit.hasCacheCount:{}log.Length:{}MAX_LOG_SIZE:{}", _hasCacheCount, size,
                taken.maxSize);
        return false;
    }
    if (size == 0) return true;
    if (!(std::ofstream(_logPath, std::ios::app) << EncodeBase64(taken.lines) << std::flush)) {
        LogWarning("[MT] Write operation cancelled.cannot write {}", _logPath.native());
        return false;
    }
    _hasCacheCount += size;
    return true;
}

#pragma once

#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <thread>

#include "engine/base/log.h"

class Scope;

// The console lines of the kit's modules, and a cache of the whole console in the persistent folder. New code logs by
// engine/base/log.h.
class LogUtils {
public:
    explicit LogUtils(Scope& app);
    ~LogUtils() { StopLogCache(); }

    void SetLogEnbale(const std::string& moduleName, bool state);
    void ShowLog(const std::string& moduleName, std::string_view msg) const;

    // Lines without a module are silent until this is set.
    bool enabled = false;
    void ShowLog(std::string_view msg) const;

    // Every so many milliseconds a thread appends the new lines to the file "mt", as Base64; the one before becomes
    // "mt_last". It ends at the size, counted in UTF-16 over the whole run, and when a write fails.
    void StartLogCache(int cacheInterval, int64_t cacheSize = 10 << 20);
    void StopLogCache();  // What is not written yet is lost.
    void ClearLogCache();

private:
    struct Cache {
        bool capturing = false;
        std::string lines;
        int interval = 0;
        int64_t maxSize = 0;
    };

    void Capture(std::string_view line);
    void KeepWriting(const std::stop_token& stop);
    Cache TakeCaptured();
    bool Write(const Cache& taken);

    const std::filesystem::path _logPath, _backupPath;
    std::set<std::string> _silentModules{"VantorIAP"};
    std::mutex _mutex;  // Guards _cache. Nothing is logged under it, for the console is locked first.
    Cache _cache;
    int64_t _hasCacheCount = 0;  // The writer's own.
    std::optional<LogListener> _listener;
    std::jthread _writer;
};

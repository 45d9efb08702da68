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

// Writes log lines. Each module can be switched off. New code uses engine/base/log.h.
class LogUtils {
public:
    explicit LogUtils(Scope& app);
    ~LogUtils() { StopLogCache(); }

    void SetLogEnbale(const std::string& moduleName, bool state);
    void ShowLog(const std::string& moduleName, std::string_view msg) const;

    // ShowLog without a module writes only if `enabled` is true.
    bool enabled = false;
    void ShowLog(std::string_view msg) const;

    // Appends the log's new lines as Base64 to the file "mt" every `cacheInterval` milliseconds. Stops before the lines
    // reach `cacheSize` bytes, measured as UTF-16 and not as Base64.
    void StartLogCache(int cacheInterval, int64_t cacheSize = 10 << 20);
    void StopLogCache();  // Lines that are not written yet are lost.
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
    std::mutex _mutex;  // Guards _cache. Logging while it is locked can cause a deadlock.
    Cache _cache;
    int64_t _hasCacheCount = 0;  // Used only by the writer's thread.
    std::optional<LogListener> _listener;
    std::jthread _writer;
};

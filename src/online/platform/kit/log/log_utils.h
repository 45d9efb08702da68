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

// Writes the console lines of the kit's modules. Can save the whole console to a file in the persistent folder. New
// code uses engine/base/log.h.
class LogUtils {
public:
    explicit LogUtils(Scope& app);
    ~LogUtils() { StopLogCache(); }

    void SetLogEnbale(const std::string& moduleName, bool state);
    void ShowLog(const std::string& moduleName, std::string_view msg) const;

    // Whether lines without a module are written.
    bool enabled = false;
    void ShowLog(std::string_view msg) const;

    // Starts a thread that appends new lines as Base64 to the file "mt" every `cacheInterval` milliseconds. Stops at
    // `cacheSize`, in bytes of UTF-16, or when writing fails.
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
    std::mutex _mutex;  // Guards _cache. Log nothing while it is locked: the console's lock must be taken first.
    Cache _cache;
    int64_t _hasCacheCount = 0;  // Used only by the writer's thread.
    std::optional<LogListener> _listener;
    std::jthread _writer;
};

#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

class Scope;
class WallClock;

enum class LogType { Log, Warning, Error };

struct LogData {
    LogType logType = LogType::Log;
    std::string Tag1;
    int Tag2 = -1;
    std::string data;
    int64_t UnixTick = 0;  // In seconds.
    RECORD(LogData, logType, Tag1, Tag2, data, UnixTick)
};

// A searchable log in memory. Any thread may call it. New code uses engine/base/log.h.
class LogHelper {
public:
    // A text, a number or nothing.
    struct Tag {
        Tag() {}
        Tag(const char* tag) : text(tag) {}             // NOLINT
        Tag(std::string tag) : text(std::move(tag)) {}  // NOLINT
        Tag(int tag) : number(tag) {}                   // NOLINT

        std::string text;
        int number = -1;
    };

    std::atomic<bool> IsShowLog;  // Whether new records also go to the console.

    void Log(std::string data, Tag tag = {}) { AddLog(std::move(data), LogType::Log, tag.text, tag.number); }
    void LogWarning(std::string data, Tag tag = {}) { AddLog(std::move(data), LogType::Warning, tag.text, tag.number); }
    void LogError(std::string data, Tag tag = {}) { AddLog(std::move(data), LogType::Error, tag.text, tag.number); }
    void AddLog(std::string data, LogType logType, std::string tag1, int tag2);

    // Writes to the console without keeping a record, even if IsShowLog is off.
    static void ShowLog(std::string_view data, LogType logType);

    // Return the records' texts, oldest first.
    std::vector<std::string> GetAllLog() const;
    std::vector<std::string> FindLog(std::string_view keyword) const;
    std::vector<std::string> FindTagLog(std::string_view tag) const;
    std::vector<std::string> FindTagLog(int tag) const;

    void ClearLog();

protected:
    // When the log has more than `limit` records, it is cleared before the next record is added.
    LogHelper(Scope& app, size_t limit, bool isShowLog);

    void Keep(LogData record);

private:
    std::vector<std::string> TextsWhere(const std::function<bool(const LogData&)>& matches) const;

    const WallClock& _clock;
    const size_t _limit;
    mutable std::mutex _mutex;  // Guards _records.
    std::vector<LogData> _records;
};

// The log of the kit and the identity check. Cleared after about 200 records.
class KitLog : public LogHelper {
public:
    explicit KitLog(Scope& app);

    // Logs the records of a JSON array again, with new times and without tags.
    void ReadLog(std::string_view json);
};

// The log of the accounts. Keeps all records and also writes to the console.
class ServicesLog : public LogHelper {
public:
    explicit ServicesLog(Scope& app) : LogHelper(app, SIZE_MAX, true) {}

    // Adds the records of a JSON array unchanged, without writing them to the console. Throws JsonError.
    void ReadLog(std::string_view json);
};

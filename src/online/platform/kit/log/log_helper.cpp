#include "online/platform/kit/log/log_helper.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/time/wall_clock.h"
#include "online/platform/kit/storage/json_helper.h"

LogHelper::LogHelper(Scope& app, size_t limit, bool isShowLog)
    : IsShowLog(isShowLog), _clock(app.Get<WallClock>()), _limit(limit) {}

void LogHelper::AddLog(std::string data, LogType logType, std::string tag1, int tag2) {
    Keep({logType, std::move(tag1), tag2, data, _clock.UtcNow().UnixSeconds()});
    if (IsShowLog) ShowLog(data, logType);
}

void LogHelper::ShowLog(std::string_view data, LogType logType) {
    LogText(logType == LogType::Error     ? LogLevel::Error
            : logType == LogType::Warning ? LogLevel::Warning
                                          : LogLevel::Info,
            data);
}

std::vector<std::string> LogHelper::GetAllLog() const { return FindLog(""); }

std::vector<std::string> LogHelper::FindLog(std::string_view keyword) const {
    return TextsWhere([&](const LogData& record) { return record.data.find(keyword) != std::string::npos; });
}

std::vector<std::string> LogHelper::FindTagLog(std::string_view tag) const {
    return TextsWhere([&](const LogData& record) { return record.Tag1 == tag; });
}

std::vector<std::string> LogHelper::FindTagLog(int tag) const {
    return TextsWhere([&](const LogData& record) { return record.Tag2 == tag; });
}

void LogHelper::ClearLog() {
    std::lock_guard lock(_mutex);
    _records.clear();
}

void LogHelper::Keep(LogData record) {
    std::lock_guard lock(_mutex);
    if (_records.size() > _limit) _records.clear();
    _records.push_back(std::move(record));
}

std::vector<std::string> LogHelper::TextsWhere(const std::function<bool(const LogData&)>& matches) const {
    std::lock_guard lock(_mutex);
    std::vector<std::string> texts;
    for (const LogData& record : _records) {
        if (matches(record)) texts.push_back(record.data);
    }
    return texts;
}

KitLog::KitLog(Scope& app) : LogHelper(app, 200, Settings::DebugBuild) {}

void KitLog::ReadLog(std::string_view json) {
    const auto records = JsonHelper::ParseJson<std::vector<LogData>>(json);
    if (!records) return;
    for (const LogData& record : *records) AddLog(record.data, record.logType, "", -1);
}

void ServicesLog::ReadLog(std::string_view json) {
    const auto records = JsonHelper::ParseJson<std::vector<LogData>>(json);
    if (!records) throw JsonError("expected an array of log records");
    for (const LogData& record : *records) Keep(record);
}

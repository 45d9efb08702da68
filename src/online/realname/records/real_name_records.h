#pragma once

#include <exception>
#include <filesystem>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "engine/containers/ordered_map.h"
#include "engine/files/background_file.h"
#include "engine/files/paths.h"
#include "online/platform/kit/storage/json_util.h"

// Records by account or device, stored in a file. While the file can't be opened, changes are not saved.
template <typename Record>
class RealNameRecords {
public:
    using Map = OrderedMap<std::string, Record>;

    // The record for the current player. Creates it if necessary.
    virtual Record& Data() = 0;

    const Map& AllData() { return Records(); }
    bool IsRead() {  // False if the file can't be opened.
        Records();
        return _isRead;
    }
    void SetAllData(Map records);
    std::string AllDataPath() const { return _file.Path(); }

    // Writes all changes to the disk before it returns. Logs an error if that fails.
    void Save();

    void Clear();

protected:
    RealNameRecords(Scope& app, const std::filesystem::path& file, std::string (*toText)(Map&))
        : _file(file.stem(), file, app.Need<MainThread>(), app.Need<Workers>(), FileAccess::OwnerOnly,
                [this, toText] { return toText(_records); }) {}
    ~RealNameRecords() = default;

    virtual void OnLoaded(Map& /*records*/) {}

    // Merges a stored record into one that was created before the file could be read.
    virtual void Join(Record& learnt, const Record& stored) = 0;

    Map& Records();
    Record& RecordOf(const std::string& key);
    void SaveSoon();  // Saves on a worker thread.

private:
    void Read();
    Map ReadStored() const;

    bool _isRead = false, _isUnreadable = false;
    Map _records;
    BackgroundFile _file;
};

template <typename Record>
void RealNameRecords<Record>::SetAllData(Map records) {
    _records = std::move(records);
    _isRead = true;
    Save();
}

template <typename Record>
void RealNameRecords<Record>::Save() {
    SaveSoon();
    Guarded("Identities and times of play are not saved", [&] { _file.Flush(); });
}

template <typename Record>
void RealNameRecords<Record>::SaveSoon() {
    if (IsRead()) _file.Changed();  // Otherwise, this would overwrite records that were not read.
}

template <typename Record>
void RealNameRecords<Record>::Clear() {
    _file.Delete();
    _records.Clear();
    _isRead = false;
}

template <typename Record>
typename RealNameRecords<Record>::Map& RealNameRecords<Record>::Records() {
    if (!_isRead) Read();
    return _records;
}

template <typename Record>
void RealNameRecords<Record>::Read() {
    Map stored;
    try {
        stored = ReadStored();
    } catch (const std::exception&) {
        if (!std::exchange(_isUnreadable, true)) LogFailure(_file.Path().native(), std::current_exception());
        return;
    }
    _isRead = true;
    OnLoaded(stored);
    for (const auto& [key, record] : stored) {  // Merges in place, because callers may hold references.
        if (!_records.TryAdd(key, record)) Join(_records.At(key), record);
    }
    if (_records.Empty()) Data();
    if (std::exchange(_isUnreadable, false)) SaveSoon();
}

template <typename Record>
typename RealNameRecords<Record>::Map RealNameRecords<Record>::ReadStored() const {
    const std::filesystem::path& file = _file.Path();
    const std::optional<std::string> json = ReadFile(file);
    if (!json) return {};
    auto stored = JsonUtil::UnlessDamaged(file, [&] { return JsonHelper::ParseJson<Map>(*json, file.native()); });
    if (!stored) KeepAsDamaged(file);
    return std::move(stored).value_or(Map());
}

template <typename Record>
Record& RealNameRecords<Record>::RecordOf(const std::string& key) {
    Map& records = Records();
    if (records.TryAdd(key, {})) SaveSoon();
    return records.At(key);
}

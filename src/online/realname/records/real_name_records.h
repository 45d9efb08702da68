#pragma once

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

// What is known of each account or device, in a file that only its owner reads. Whoever asks first reads the file: that
// throws when it cannot be opened just now, and the next call tries again. A damaged one is kept beside.
template <typename Record>
class RealNameRecords {
public:
    using Map = OrderedMap<std::string, Record>;

    // The current account's, made when it is missing.
    virtual Record& Data() = 0;

    const Map& AllData() { return Records(); }
    void SetAllData(Map records);
    std::string AllDataPath() const { return _file.Path(); }

    // What has changed is on the disk when this returns. Where the disk refuses, that is logged, and the next change
    // tries again.
    void Save();

    // All of them, with their file.
    void Clear();

protected:
    RealNameRecords(Scope& app, const std::filesystem::path& file, std::string (*toText)(Map&))
        : _file(file.stem(), file, app.Need<MainThread>(), app.Need<Workers>(), FileAccess::OwnerOnly,
                [this, toText] { return toText(_records); }) {}
    ~RealNameRecords() = default;

    virtual void OnLoaded(Map& /*records*/) {}

    Map& Records();
    Record& RecordOf(const std::string& key);
    void SaveSoon() { _file.Changed(); }  // A worker does.

private:
    bool _isLoaded = false;
    Map _records;
    BackgroundFile _file;
};

template <typename Record>
void RealNameRecords<Record>::SetAllData(Map records) {
    _records = std::move(records);
    _isLoaded = true;
    Save();
}

template <typename Record>
void RealNameRecords<Record>::Save() {
    Records();  // What was never read is not replaced.
    _file.Changed();
    Guarded("Identities and times of play are not saved", [&] { _file.Flush(); });
}

template <typename Record>
void RealNameRecords<Record>::Clear() {
    _file.Delete();
    _records.Clear();
    _isLoaded = false;
}

template <typename Record>
typename RealNameRecords<Record>::Map& RealNameRecords<Record>::Records() {
    if (_isLoaded) return _records;
    const std::filesystem::path& file = _file.Path();
    if (const std::optional<std::string> json = ReadFile(file)) {
        auto stored = JsonUtil::UnlessDamaged(file, [&] { return JsonHelper::ParseJson<Map>(*json, file.native()); });
        if (!stored) KeepAsDamaged(file);
        _records = std::move(stored).value_or(Map());
    }
    _isLoaded = true;
    OnLoaded(_records);
    if (_records.Empty()) Data();
    return _records;
}

template <typename Record>
Record& RealNameRecords<Record>::RecordOf(const std::string& key) {
    Map& records = Records();
    if (records.TryAdd(key, {})) SaveSoon();
    return records.At(key);
}

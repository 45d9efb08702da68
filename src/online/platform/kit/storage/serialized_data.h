#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/base/type_name.h"
#include "engine/files/paths.h"
#include "online/platform/kit/storage/json_util.h"

// Not used by the game yet. Stores a record of type T as a JSON file in the private folder.
template <typename T>
class SerializedData {
public:
    explicit SerializedData(Scope& app) : _files(app.Get<DataHelper>()) {}

    std::filesystem::path Path() const { return _files.InternalPath(FileStem() + ".data"); }

    std::filesystem::path GetPath(int index) const {
        const auto path = index < 0 ? Path() : _files.InternalPath(FileStem() + std::to_string(index) + ".data");
        LogInfo("{}", path.native());
        return path;
    }

    T& data() {
        if (!_data) Load(_currentIndex);
        return *_data;
    }

    // Creates a new record if the file is missing or damaged. Throws if it can't be opened.
    void Load(int index = -1) {
        _currentIndex = index;
        _data.reset();
        const std::filesystem::path path = GetPath(index);
        if (_files.Exists(path))
            _data = JsonUtil::UnlessDamaged(path, [&] { return JsonUtil::LoadJson<T>(_files, path); });
        if (_data) return;
        LogError("Load Data {} Fail, Create New. ", T::RecordName());
        KeepAsDamaged(path);
        _data.emplace();
    }

    // Without an index, saves the record to the file that it was loaded from.
    void Save(int index = -1) { JsonUtil::SaveJson(_files, data(), GetPath(index < 0 ? _currentIndex : index)); }

private:
    static std::string FileStem() {
        std::string name = Miscs::ToLower(TypeName(typeid(T)));
        for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, 1, '.');
        return name;
    }

    const DataHelper& _files;
    int _currentIndex = -1;
    std::optional<T> _data;
};

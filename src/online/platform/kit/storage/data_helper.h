#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/task/event.h"
#include "online/platform/kit/storage/json_helper.h"

class Scope;

// The app's preferences and files on this device. Functions that read or write files block the caller.
class DataHelper {
public:
    using Path = std::filesystem::path;

    explicit DataHelper(Scope& app);
    DataHelper(Folders folders, Preferences& values) : _folders(std::move(folders)), _values(values) {}

    bool HasKey(std::string_view key) const { return _values.HasKey(key); }
    int GetInt(std::string_view key, int otherwise = 0) const { return _values.GetInt(key, otherwise); }
    float GetFloat(std::string_view key, float otherwise = 0) const { return _values.GetFloat(key, otherwise); }
    std::string GetString(std::string_view key, std::string otherwise = "") const {
        return _values.GetString(key, std::move(otherwise));
    }
    template <typename T>
    std::optional<T> GetObject(std::string_view key) const {
        return JsonHelper::ParseJson<T>(GetString(key), key);
    }

    void SetInt(std::string_view key, int value) { _values.SetInt(key, value); }
    void SetFloat(std::string_view key, float value) { _values.SetFloat(key, value); }
    void SetString(std::string_view key, std::string value) { _values.SetString(key, std::move(value)); }
    template <typename T>
    void SetObject(std::string_view key, const T& object) {
        SetString(key, JsonHelper::ToJson(object, true));
    }

    void DeleteKey(std::string_view key) { _values.Erase(key); }
    void Save() { _values.Flush(); }

    // Deletes all preferences of the app. DataDeleted then tells other classes to delete their data, too.
    void DeleteData();
    Event<> DataDeleted;

    // `name` is always relative to the folder, even if it begins with "/".
    Path ReadOnlyPath(std::string_view name) const;
    Path PersistentPath(std::string_view name) const;
    Path InternalPath(std::string_view name) const;

    // The app's private folder, from `askFilesFolder` if that is set.
    Path InternalPersistentPath() const;
    std::function<Path()> askFilesFolder;

    // Converts the text to UTF-8. If the file is missing, returns "" in the read-only folder and throws elsewhere.
    std::string ReadFile(const Path& path) const;
    std::string ReadByte(const Path& path) const;  // Empty if the file is missing.
    template <typename T>
    std::optional<T> ReadObject(const Path& path) const {
        return JsonHelper::ParseJson<T>(ReadFile(path), path.native());
    }

    // These functions refuse some folders. They then write nothing and log an error.
    void WriteFile(const Path& path, std::string_view contents) const;  // Refuses the read-only folder.
    void WriteByte(const Path& path, std::string_view contents) const;  // Refuses all but the persistent folder.
    template <typename T>
    void WriteObject(const T& object, const Path& path, bool isPretty = true) const {
        WriteFile(path, JsonHelper::ToJson(object, isPretty));
    }

    bool Exists(const Path& path) const { return std::filesystem::is_regular_file(path); }
    void DeleteFile(const Path& path) const { std::filesystem::remove(path); }

private:
    Folders _folders;
    Preferences& _values;
};

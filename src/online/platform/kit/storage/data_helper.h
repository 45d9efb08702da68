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

// Small data of the services on this device: preferences and files. Reading and writing files blocks. Errors of the
// file system and of JSON are thrown.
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

    // Deletes all preferences of the app. Classes with their own files listen to DataDeleted.
    void DeleteData();
    Event<> DataDeleted;

    // `name` is always relative to the folder, even if it begins with "/".
    Path ReadOnlyPath(std::string_view name) const;
    Path PersistentPath(std::string_view name) const;
    Path InternalPath(std::string_view name) const;

    // The app's private folder: the result of `askFilesFolder`, or "files" in the persistent folder if that is not set.
    // If `askFilesFolder` throws, the persistent folder is used.
    Path InternalPersistentPath() const;
    std::function<Path()> askFilesFolder;

    // ReadFile converts text to UTF-8. For a missing file, it returns "" in the read-only folder and throws elsewhere.
    // ReadByte returns "" for any missing file.
    std::string ReadFile(const Path& path) const;
    std::string ReadByte(const Path& path) const;
    template <typename T>
    std::optional<T> ReadObject(const Path& path) const {
        return JsonHelper::ParseJson<T>(ReadFile(path), path.native());
    }

    // WriteFile refuses the read-only folder, WriteByte everything outside the persistent folder. Both log a refusal.
    void WriteFile(const Path& path, std::string_view contents) const;
    void WriteByte(const Path& path, std::string_view contents) const;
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

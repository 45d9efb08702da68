#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <system_error>

#include "engine/containers/ordered_map.h"
#include "engine/files/background_file.h"
#include "engine/record/record.h"

// Small values that a device keeps over restarts: ints, floats and texts.
class Preferences {
public:
    // Reads the file, or its backup if the file is missing or damaged. Throws if the file exists but cannot be opened.
    Preferences(std::filesystem::path file, MainThread& mainThread, Workers& workers,
                FileAccess access = FileAccess::Usual);

    // Reads the file again, because another running game may have changed it.
    void ReadAgain();

    // The getters return `otherwise` if the key is missing or has another type.
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetString(std::string_view key, std::string otherwise = "") const;
    bool HasKey(std::string_view key) const;

    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string value);
    void Erase(std::string_view key);
    void EraseAll();

    // Erases a secret: when this returns, neither the file nor its backup contains it.
    // Throws if the disk cannot be written.
    void EraseForGood(std::string_view key);

    // Moves a value to the key `name`, replacing the value there. Does nothing if `key` does not exist.
    void Rename(std::string_view key, const std::string& name);

    // Writes all changes to the disk before it returns.
    void Flush() { _file.Flush(); }

private:
    struct Values {
        OrderedMap<std::string, int> ints;
        OrderedMap<std::string, float> floats;
        OrderedMap<std::string, std::string> texts;
        RECORD(Values, ints, floats, texts)
    };

    template <typename T>
    void Set(OrderedMap<std::string, T>& values, std::string_view key, T value);
    std::error_code WriteBackup() const;

    Values _values;
    BackgroundFile _file;
};

#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <system_error>

#include "engine/containers/ordered_map.h"
#include "engine/files/background_file.h"
#include "engine/record/record.h"

// Small settings and marks that a device keeps over restarts: each an int, a float or a text.
// A worker writes what a frame has changed as soon as the frame is over.
class Preferences {
public:
    // A damaged file is logged and kept beside as ".damaged", and its copy from the last start takes its place. Throws
    // when the file cannot be opened just now, and leaves it as it is: it may hold the only proof of who the player is.
    Preferences(std::filesystem::path file, MainThread& mainThread, Workers& workers,
                FileAccess access = FileAccess::Usual);

    // For a game that waited for another one to end: that has gone on writing the file.
    void ReadAgain();

    // `otherwise` when the key is missing or holds another type.
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetString(std::string_view key, std::string otherwise = "") const;
    bool HasKey(std::string_view key) const;

    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string value);
    void Erase(std::string_view key);
    void EraseAll();

    // For a secret: when it returns, neither the file nor its copy holds the key any more. On a full disk there may be
    // no copy until the next start. Throws when the disk refuses.
    void EraseForGood(std::string_view key);

    // Does nothing without such a key. One that has the new name is replaced.
    void Rename(std::string_view key, const std::string& name);

    // Has all changes on the disk when it returns: for the last moment before the app goes to the background.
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

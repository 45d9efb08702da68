#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "sim/core/match_setup.h"

// The folders that the game keeps under the app's persistent one.
class DataPaths {
public:
    explicit DataPaths(std::filesystem::path persistent) : _persistent(std::move(persistent)) {}

    // Holds all saves: what a DataCenter is made with.
    std::filesystem::path GetSavePath() const { return _persistent / "Save"; }
    std::filesystem::path GetSavePathByFolder(std::string_view folder) const { return GetSavePath() / folder; }

    // The folder of a run, and its name; "empty" for a kind that there is not.
    std::filesystem::path GetGameSavePath(GameSavePathType run, bool isBackup) const;
    static std::string GetSaveKeyByType(GameSavePathType run, bool isBackup);

    std::filesystem::path GetBattleModeSavePath() const;  // The player's commands in a versus match.
    std::filesystem::path GetEndlessSavePath() const;     // What lasts between the levels of an endless run.
    std::filesystem::path GetGameConfigPath() const;      // Downloaded tables and texts.
    std::filesystem::path GetApkPath() const;             // Downloaded installers.

private:
    std::filesystem::path _persistent;
};

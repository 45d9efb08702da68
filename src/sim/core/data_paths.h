#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "sim/core/match_setup.h"

class DataPaths {
public:
    explicit DataPaths(std::filesystem::path persistent) : _persistent(std::move(persistent)) {}

    std::filesystem::path GetSavePath() const { return _persistent / "Save"; }
    std::filesystem::path GetSavePathByFolder(std::string_view folder) const { return GetSavePath() / folder; }

    // The path and the name of a run's folder. The name is "empty" if the type is unknown.
    std::filesystem::path GetGameSavePath(GameSavePathType run, bool isBackup) const;
    static std::string GetSaveKeyByType(GameSavePathType run, bool isBackup);

    std::filesystem::path GetBattleModeSavePath() const;  // The player's own commands in a battle.
    std::filesystem::path GetEndlessSavePath() const;     // State that an endless run keeps between its levels.
    std::filesystem::path GetGameConfigPath() const;      // Downloaded tables and texts.
    std::filesystem::path GetApkPath() const;             // Downloaded installers.

private:
    std::filesystem::path _persistent;
};

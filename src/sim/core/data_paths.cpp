#include "sim/core/data_paths.h"

#include "sim/core/consts.h"

std::filesystem::path DataPaths::GetGameSavePath(GameSavePathType run, bool isBackup) const {
    return GetSavePathByFolder(GetSaveKeyByType(run, isBackup));
}

std::string DataPaths::GetSaveKeyByType(GameSavePathType run, bool isBackup) {
    if (run != GameSavePathType::Normal && run != GameSavePathType::Endless) return "empty";
    const std::string key(run == GameSavePathType::Normal ? Consts::NormalGameSaveKey : Consts::EndlessGameSaveKey);
    return isBackup ? key + "Backup" : key;
}

std::filesystem::path DataPaths::GetBattleModeSavePath() const {
    return GetSavePathByFolder(Consts::BattleModeSaveKey);
}

std::filesystem::path DataPaths::GetEndlessSavePath() const { return GetSavePathByFolder(Consts::EndlessModeSaveKey); }

std::filesystem::path DataPaths::GetGameConfigPath() const { return _persistent / Consts::GameConfigKey; }

std::filesystem::path DataPaths::GetApkPath() const { return _persistent / Consts::GameApkKey; }

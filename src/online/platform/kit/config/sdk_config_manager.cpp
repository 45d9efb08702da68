/*
 * Loads the game and project configurations from encrypted files and keeps them in memory. The
 * constructor sets a default path, ChooseDistribution can replace it, and the first lookup loads
 * from whatever GameConfigPath then picks. A loaded or set configuration stays in use, so choosing
 * a distribution afterwards changes only the path. A failed load leaves nothing stored, and the
 * next lookup tries again.
 */
#include "online/platform/kit/config/sdk_config_manager.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/scope.h"

SdkConfigManager::SdkConfigManager(Scope& app)
    : _files(app.Get<DataHelper>()), _chosenFile(_files.ReadOnlyPath(GameConfigFile)) {}

void SdkConfigManager::ChooseDistribution(std::string_view name) {
    const std::filesystem::path file = _files.ReadOnlyPath(DistributionsFolder) / std::string(name).append(".bytes");
    // A slash would let the name lead out of DistributionsFolder.
    if (name.find('/') != name.npos || !_files.Exists(file)) {
        throw std::invalid_argument(fmt::format("there is no distribution {}", name));
    }
    _chosenFile = file;
}

GameConfig& SdkConfigManager::gameConfig() {
    if (!FindGameConfig()) throw std::runtime_error("cannot read " + GameConfigPath().string());
    return *_gameConfig;
}

GameConfig* SdkConfigManager::FindGameConfig() {
    if (!_gameConfig) LoadGameConfig();
    return _gameConfig ? &*_gameConfig : nullptr;
}

void SdkConfigManager::LoadGameConfig() {
    const std::filesystem::path file = GameConfigPath();
    if (!_files.Exists(file))
        throw std::invalid_argument("没有配置游戏配置，请勾选配置完的渠道并点击同步Editor配置按钮");
    // A failed read also drops the configuration held before.
    _gameConfig = JsonUtil::LoadJsonWithCrypt<GameConfig>(_files, file, Settings::DistributionKey);
}

std::filesystem::path SdkConfigManager::GameConfigPath() const {
    const auto hasContent = [&](const std::filesystem::path& file) { return _files.Exists(file) && !is_empty(file); };
    const std::filesystem::path old = _files.ReadOnlyPath(OldGameConfigFile);
    // If neither file has content, the result is _chosenFile, so errors name that one.
    return !hasContent(_chosenFile) && hasContent(old) ? old : _chosenFile;
}

bool SdkConfigManager::GetPrivacySwitch() {
    // A damaged file that isn't empty passes this test, and gameConfig then throws.
    if (_gameConfig || !_files.ReadFile(GameConfigPath()).empty())
        return gameConfig().Distro.AdditionalRules.ShowPrivacyPolicy;
    LogWarning("在V2和V1的配置路径下都未读取到配置,请确认项目组是否接入corekit");
    LogInfo("V2和V1的配置不存在");
    return false;
}

const ProjectConfig& SdkConfigManager::projectConfig() { return FindProjectConfig() ? *_projectConfig : _noProject; }

const ProjectConfig* SdkConfigManager::FindProjectConfig() {
    if (!_projectConfig) {
        _projectConfig = JsonUtil::LoadJsonWithCrypt<ProjectConfig>(_files, _files.ReadOnlyPath(ProjectConfigFile),
                                                                    Settings::ProjectKey);
    }
    return _projectConfig ? &*_projectConfig : nullptr;
}

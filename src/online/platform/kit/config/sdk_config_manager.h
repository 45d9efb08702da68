#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "online/platform/kit/config/game_config.h"
#include "online/platform/kit/storage/json_util.h"
#include "settings.h"

// Reads the configurations of the distribution and the project on first use.
class SdkConfigManager {
public:
    static constexpr std::string_view GameConfigFile = "distroConfig.bytes", OldGameConfigFile = "abo.bytes";
    static constexpr std::string_view ProjectConfigFile = "project.bytes";
    // Contains NAME.bytes for each packed distribution.
    static constexpr std::string_view DistributionsFolder = "distributions";

    explicit SdkConfigManager(Scope& app);

    // Selects another packed distribution than the build's default. Call it before the first use. Throws if there is
    // none with this name.
    void ChooseDistribution(std::string_view name);

    // Both functions throw if the file is missing or can't be opened. If it is empty or damaged, gameConfig throws, and
    // FindGameConfig returns null.
    GameConfig& gameConfig();
    GameConfig* FindGameConfig();
    void SetGameConfig(GameConfig config) { _gameConfig = std::move(config); }
    void LoadGameConfig();

    // Returns the file with the old name if only that file has content.
    std::filesystem::path GameConfigPath() const;

    // Whether the player must be asked for his consent. False if there is no file.
    bool GetPrivacySwitch();
    static std::string GetDistroId() { return ""; }
    static std::string GetPrivacyGateWay() { return ""; }

    // If there is no readable file, projectConfig returns an empty one and FindProjectConfig null.
    const ProjectConfig& projectConfig();
    const ProjectConfig* FindProjectConfig();
    void SetProjectConfig(ProjectConfig config) { _projectConfig = std::move(config); }

    // Encrypts the file with the key of the distributions' files.
    template <typename T>
    void SaveConfig(const T& object, const std::filesystem::path& path) const {
        JsonUtil::SaveJsonWithCrypt(_files, object, path, Settings::DistributionKey);
    }

private:
    const DataHelper& _files;
    std::filesystem::path _chosenFile;
    std::optional<GameConfig> _gameConfig;
    std::optional<ProjectConfig> _projectConfig;
    const ProjectConfig _noProject{};
};

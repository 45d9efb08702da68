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

    // Selects a packed distribution. Call it before the first use. Throws for an unknown name.
    void ChooseDistribution(std::string_view name);

    // gameConfig and FindGameConfig throw if the file is missing.
    GameConfig& gameConfig();      // Also throws if the file is empty or damaged.
    GameConfig* FindGameConfig();  // Null if the file is empty or damaged.
    void SetGameConfig(GameConfig config) { _gameConfig = std::move(config); }
    void LoadGameConfig();

    // The file to read. This is OldGameConfigFile if only that has content.
    std::filesystem::path GameConfigPath() const;

    // Whether the player must be asked to accept the privacy policy. False if there is no configuration.
    bool GetPrivacySwitch();
    static std::string GetDistroId() { return ""; }
    static std::string GetPrivacyGateWay() { return ""; }

    const ProjectConfig& projectConfig();      // Empty if the file is missing, empty or damaged.
    const ProjectConfig* FindProjectConfig();  // Null if the file is missing, empty or damaged.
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

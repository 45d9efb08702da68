#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "online/platform/kit/config/game_config.h"
#include "online/platform/kit/storage/json_util.h"
#include "settings.h"

// The configurations of the distribution and of the project, from the read-only folder. Each is read when it is first
// asked for, and shared by all callers.
class SdkConfigManager {
public:
    static constexpr std::string_view GameConfigFile = "distroConfig.bytes", OldGameConfigFile = "abo.bytes";
    static constexpr std::string_view ProjectConfigFile = "project.bytes";
    static constexpr std::string_view DistributionsFolder = "distributions";  // NAME.bytes for each that was packed.

    explicit SdkConfigManager(Scope& app);

    // Takes another packed distribution than the one that the build ships, before anybody has asked. Throws for a name
    // that was not packed.
    void ChooseDistribution(std::string_view name);

    // Without a file gameConfig and FindGameConfig throw. A file that cannot be read is logged, and tried again the
    // next time: then gameConfig throws, and FindGameConfig gives null.
    GameConfig& gameConfig();
    GameConfig* FindGameConfig();
    void SetGameConfig(GameConfig config) { _gameConfig = std::move(config); }
    void LoadGameConfig();

    // The file by its old name where only that has content.
    std::filesystem::path GameConfigPath() const;

    // Whether the player is asked for his consent; false without a file.
    bool GetPrivacySwitch();
    static std::string GetDistroId() { return ""; }
    static std::string GetPrivacyGateWay() { return ""; }

    // Without a file that can be read projectConfig is empty, and FindProjectConfig gives null.
    const ProjectConfig& projectConfig();
    const ProjectConfig* FindProjectConfig();
    void SetProjectConfig(ProjectConfig config) { _projectConfig = std::move(config); }

    // Enciphered as the distribution's own file is.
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

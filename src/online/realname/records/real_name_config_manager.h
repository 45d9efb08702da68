#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/containers/ordered_map.h"
#include "engine/record/record.h"
#include "engine/task/task.h"
#include "online/platform/http/file_sync.h"
#include "online/realname/records/real_name_config.h"

class CommonAgent;
class DataHelper;
class KitLog;
class MainThread;
class Scope;

struct VantorRealNameConfig {
    ::RealNameConfig RealNameConfig;
    RECORD(VantorRealNameConfig, RealNameConfig)
};

// The settings of every channel, as shipped with the game.
struct VantorRealNameConfigData {
    OrderedMap<std::string, int> Channel2VantorRealNameConfigIndex;
    std::vector<VantorRealNameConfig> VantorRealNameConfigs;
    RECORD(VantorRealNameConfigData, Channel2VantorRealNameConfigIndex, VantorRealNameConfigs)

    const RealNameConfig* Find(std::string_view channelName) const;
};

// The settings on a server, which replace the shipped ones.
struct ExportRealNameConfigData {
    OrderedMap<std::string, RealNameConfig> Channel2RealNameConfig;
    RECORD(ExportRealNameConfigData, Channel2RealNameConfig)
};

// The holidays, and the working days that fall on a weekend, from a server. Each date is the Unix time of its midnight
// in UTC+8.
struct VacationAndWorkdayConfig {
    struct Vacation {
        int64_t dateTime = 0;
        uint16_t days = 0;
        RECORD(Vacation, Named(dateTime, "Item1"), Named(days, "Item2"))
    };
    std::vector<Vacation> VacationDays;
    std::vector<int64_t> WorkingDays;
    RECORD(VacationAndWorkdayConfig, VacationDays, WorkingDays)
};

// Finds the settings of this build's channel: the server's, if it has any, or the shipped ones.
class RealNameConfigManager : public Owner {
public:
    static constexpr std::string_view RealNameFile = "rnjax.bytes";

    explicit RealNameConfigManager(Scope& app);

    std::filesystem::path RealNamePath() const;

    // The settings in the shipped file. Reading it throws if it is missing or damaged.
    const ::VantorRealNameConfigData& VantorRealNameConfigData();
    void LoadRealNameTotalConfig();

    // The settings of the channel that was loaded last. Loads this build's channel if there is none.
    const ::RealNameConfig& RealNameConfig();
    void LoadRealNameConfigByChannelName(std::string_view channelName = "");

    // Installs the downloaded settings and returns them. Without a download, uses the shipped ones.
    ::RealNameConfig SetNetConfigFromCache(bool afterFetch);
    // Downloads the settings, installs them and returns them. Waits at most seven seconds for the download.
    Task<::RealNameConfig> FetchNetConfig();

    // Downloads the settings without installing them. Needs PandrelServiceCore.
    Task<> DownloadNetConfig();

    std::string FileUrl() const;

    // Nullopt if the file is missing or can't be read.
    std::optional<ExportRealNameConfigData> LoadRealNameExportConfig(const std::filesystem::path& path) const;

private:
    Task<> Refresh(std::string remoteUrl, std::string folder);

    Scope& _app;
    DataHelper& _files;
    CommonAgent& _common;
    RealNameSettings& _settings;
    MainThread& _mainThread;
    KitLog& _log;
    const std::string _endpoint;
    const std::filesystem::path _downloads;
    std::optional<FileSync> _sync;
    std::optional<::VantorRealNameConfigData> _shipped;
    std::optional<::RealNameConfig> _config;
};

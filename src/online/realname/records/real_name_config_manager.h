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

// A server's calendar. Each day is given as the Unix time of its midnight in the limits' time zone.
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

    // Read on first use. Throws when the file is missing or damaged.
    const ::VantorRealNameConfigData& VantorRealNameConfigData();
    void LoadRealNameTotalConfig();

    // The settings of the channel that was loaded last. The first call loads this build's channel.
    const ::RealNameConfig& RealNameConfig();
    void LoadRealNameConfigByChannelName(std::string_view channelName = "");

    // Install the settings and return them. SetNetConfigFromCache uses the last download. FetchNetConfig downloads
    // first, but waits at most seven seconds.
    ::RealNameConfig SetNetConfigFromCache(bool afterFetch);
    Task<::RealNameConfig> FetchNetConfig();

    // Only downloads the settings, without installing them. The services must have been created before.
    Task<> DownloadNetConfig();

    std::string FileUrl() const;

    // Null if the file is missing or can't be read. Logs a file that can't be read.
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

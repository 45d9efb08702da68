/*
 * Builds the settings in layers and hands the result to RealNameSettings. The encrypted file that
 * ships with the game gives the channel's settings, which _config keeps. SetNetConfigFromCache
 * copies them, lays the downloaded settings and then the calendar over the copy, and sets the
 * result. FetchNetConfig downloads first and then takes the same path. Because _config never
 * receives downloaded values, each pass starts again from the shipped or default settings.
 */
#include "online/realname/records/real_name_config_manager.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "engine/cipher/text_ciphers.h"
#include "engine/task/waiting.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/json_util.h"
#include "online/realname/records/real_name_data_save_path.h"
#include "online/realname/records/real_name_sundry.h"
#include "online/services/service_core.h"
#include "online/services/service_settings.h"
#include "settings.h"

namespace {

constexpr const char *LimitsFolder = "RealName", *CalendarFolder = "RealNameVacation";

template <typename T>
std::optional<T> ReadRealNameConfig(const DataHelper& files, const std::filesystem::path& path) {
    // The shipped file and the downloaded settings are both decrypted here with the same key
    // before parsing. The calendar file is read elsewhere, without decryption.
    return JsonUtil::ParseJson<T>(DESCrypt::DecryptQuietly(files.ReadFile(path), Settings::RealNameKey, ""),
                                  path.native());
}

DateTimeOffset CalendarDay(int64_t unixSeconds) {
    return {std::chrono::sys_time<TimeSpan>(RealNameSundry::ToDateTime(unixSeconds).time_since_epoch())};
}

// Copies the calendar's holidays and working days into `config`. Skips empty lists.
void ApplyCalendar(const VacationAndWorkdayConfig& calendar, RealNameConfig& config) {
    // Each list is replaced as a whole, not merged. A calendar with two holidays and no working
    // days leaves just those two holidays and the earlier working days.
    if (!calendar.VacationDays.empty()) config.VocationDays.clear();
    for (const VacationAndWorkdayConfig::Vacation& vacation : calendar.VacationDays)
        config.VocationDays.push_back({CalendarDay(vacation.dateTime), vacation.days});
    if (!calendar.WorkingDays.empty()) config.WorkingDays.clear();
    for (const int64_t day : calendar.WorkingDays) config.WorkingDays.push_back(CalendarDay(day));
}

}  // namespace

const RealNameConfig* VantorRealNameConfigData::Find(std::string_view channelName) const {
    const int* index = Channel2VantorRealNameConfigIndex.Find(channelName);
    // The index comes from the data, so it is checked against the list. With three entries, 0 to 2
    // are found, while -1, 3 and an unknown channel give null.
    const bool isThere = index && *index >= 0 && size_t(*index) < VantorRealNameConfigs.size();
    return isThere ? &VantorRealNameConfigs[size_t(*index)].RealNameConfig : nullptr;
}

RealNameConfigManager::RealNameConfigManager(Scope& app)
    : _app(app),
      _files(app.Get<DataHelper>()),
      _common(app.Get<CommonAgent>()),
      _settings(app.Get<RealNameSettings>()),
      _mainThread(app.Need<MainThread>()),
      _log(app.Get<KitLog>()),
      _endpoint(app.Need<ServiceSettings>().endpoint),
      _downloads(app.Get<RealNameDataSavePath>().RootPath() / "Config") {}

std::filesystem::path RealNameConfigManager::RealNamePath() const { return _files.ReadOnlyPath(RealNameFile); }

const VantorRealNameConfigData& RealNameConfigManager::VantorRealNameConfigData() {
    if (!_shipped) LoadRealNameTotalConfig();
    return *_shipped;
}

void RealNameConfigManager::LoadRealNameTotalConfig() {
    // The leading :: picks the type, because a method of this class has the same name.
    auto shipped = ReadRealNameConfig<::VantorRealNameConfigData>(_files, RealNamePath());
    if (!shipped) throw std::runtime_error(fmt::format("{}: no settings", RealNamePath().native()));
    // Set only after the check, so a failed load leaves _shipped as it was and the next request
    // for an empty one tries again.
    _shipped = std::move(shipped);
}

const RealNameConfig& RealNameConfigManager::RealNameConfig() {
    if (!_config) LoadRealNameConfigByChannelName();
    return *_config;
}

void RealNameConfigManager::LoadRealNameConfigByChannelName(std::string_view channelName) {
    // An empty name, as RealNameConfig passes, stands for the channel that the game itself runs
    // under.
    const std::string channel(channelName.empty() ? _common.Config().ChannelName : channelName);
    _log.Log("SetRealNameConfigByChannelName " + channel);
    if (const ::RealNameConfig* config = VantorRealNameConfigData().Find(channel)) {
        _config = *config;
        return;
    }
    _log.LogError(fmt::format("当前实名配置不存在{}渠道的配置，请添加配置", channel));
    // An unknown channel keeps settings that were loaded before. The defaults step in only when
    // there are none, so RealNameConfig can rely on _config after this call.
    if (!_config) _config = _settings.GetDefaultConfig();
}

std::string RealNameConfigManager::FileUrl() const {
    return FileSync::Combine(_endpoint, Settings::DebugBuild ? "game-test/" : "game/");
}

// Ignores downloads that can't be read.
RealNameConfig RealNameConfigManager::SetNetConfigFromCache(bool afterFetch) {
    ::RealNameConfig config = RealNameConfig();

    const std::filesystem::path settings = _downloads / LimitsFolder / "RealNameConfig.data";
    if (const auto exported = LoadRealNameExportConfig(settings)) {
        if (const ::RealNameConfig* own = exported->Channel2RealNameConfig.Find(_common.Config().ChannelName)) {
            // Replaces all the settings, not just those that differ. If the download has no entry
            // for this channel, the shipped ones stay.
            config = *own;
            _log.Log(fmt::format("设置{}网络实名配置{}", afterFetch ? "" : "本地缓存的", JsonUtil::ToJson(config)));
        }
    }
    const std::filesystem::path days = _downloads / CalendarFolder / "VacationAndWorkdayConfig.data";
    // Declared outside the guarded step, so that it is simply empty when the file is missing or
    // can't be read.
    std::optional<VacationAndWorkdayConfig> calendar;
    Guarded(days.native(), [&] {
        if (_files.Exists(days)) calendar = JsonUtil::LoadJson<VacationAndWorkdayConfig>(_files, days);
    });
    if (calendar) {
        _log.Log(fmt::format("设置{}网络假期配置{}", afterFetch ? "" : "本地缓存的", JsonUtil::ToJson(*calendar)));
        // Has to follow the channel's settings, which would otherwise overwrite the calendar's
        // days with their own.
        ApplyCalendar(*calendar, config);
    }
    // Needs force, because settings may already be in place, for example from the cache before a
    // fetch.
    _settings.SetConfig(config, true);
    return config;
}

std::optional<ExportRealNameConfigData> RealNameConfigManager::LoadRealNameExportConfig(
    const std::filesystem::path& path) const {
    std::optional<ExportRealNameConfigData> settings;
    Guarded(path.native(), [&] {
        // Tests for the file first, so that a device without a download yet does not count as a
        // failed read.
        if (_files.Exists(path)) settings = ReadRealNameConfig<ExportRealNameConfigData>(_files, path);
    });
    return settings;
}

Task<RealNameConfig> RealNameConfigManager::FetchNetConfig() {
    co_await DownloadNetConfig();
    // Also runs after a timeout or a failed download, and then applies what the folder holds.
    co_return SetNetConfigFromCache(true);
}

Task<> RealNameConfigManager::DownloadNetConfig() {
    constexpr double LongestWait = 7;
    // Created at the first download, so applying the cached files alone does not need
    // PandrelServiceCore.
    if (!_sync) _sync.emplace(_app, _app.Need<PandrelServiceCore>().Http());
    const std::string gameUrl = FileSync::Combine(FileUrl(), _common.Config().GameName);
    // The limits come from the game's own folder, the calendar from the folder above it. Both
    // share one wait.
    const Task<> settings = Refresh(gameUrl, LimitsFolder), calendar = Refresh(FileUrl(), CalendarFolder);
    const Task<> both = AllOf({settings, calendar});
    // Running out of time is not an error. If the limits arrive after 2 seconds and the calendar
    // hangs, the caller goes on after 7 with the new limits and the earlier calendar.
    co_await AnyOf(both, _mainThread.Delay(LongestWait));
    if (!both.Done()) _log.Log("拉取网络实名配置超时");
}

// A file that cannot be refreshed keeps its earlier content.
Task<> RealNameConfigManager::Refresh(std::string remoteUrl, std::string folder) {
    try {
        // The address and folder are parameters by value, because the coroutine may still need
        // them after the caller's temporaries, such as the result of FileUrl, are gone.
        co_await _sync->RefreshUseSvrFolder(remoteUrl, folder, _downloads);
    } catch (...) {
        // Ends the failure here, so that one folder's error does not reach DownloadNetConfig or
        // spoil the other refresh.
        LogFailure("The settings of the identity check are not refreshed", std::current_exception());
    }
}

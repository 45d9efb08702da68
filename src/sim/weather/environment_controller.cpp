#include "sim/weather/environment_controller.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "sim/buffs/buff_events.h"
#include "sim/core/cues.h"
#include "sim/core/data_util.h"
#include "sim/data/tables/configurator.h"

namespace {

constexpr std::string_view LAST_UPDATE_WEATHER_TIME_KEY = "LAST_UPDATE_WEATHER_TIME";
constexpr int UpdateWeatherInterval = 1;

std::span<const WeatherConfig> WeatherScheduleOf(const Configurator& tables, int mapId) {
    const MapConfig* map = tables.Get<MapConfig>().At(mapId);
    if (!map) return {};
    const std::vector<WeathersConfig>& schedules = tables.Get<WeathersConfig>().Rows();
    if (size_t(map->environment) < schedules.size()) return schedules[size_t(map->environment)].weathers;
    LogWarning("Environment {} has no row in weather_config: there is no weather", map->environment);
    return {};
}

// At the exact start and end of its time, a weather counts as active.
bool HasWeatherEnded(const WeatherConfig& weather, Fix now) { return Fix(weather.start_time + weather.duration) < now; }
bool IsWeatherDue(const WeatherConfig& weather, Fix now) {
    return Fix(weather.start_time) <= now && !HasWeatherEnded(weather, now);
}

}  // namespace

EnvironmentController::EnvironmentController(Scope& match)
    : ControllerBasic(match),
      _times(match.Need<DataUtil>()),
      _cues(match.Need<Cues>()),
      _schedule(WeatherScheduleOf(match.Need<Configurator>(), _setup.mapId)) {
    // In a continued run, the weathers that were active at the last check are active again.
    const Fix lastLook = _times.GetFixByKey(LAST_UPDATE_WEATHER_TIME_KEY, -1);
    for (const WeatherConfig& weather : _schedule) _live.push_back(IsWeatherDue(weather, lastLook));
    ListenEvent<GRAB_CURRENT_WEATHER_SET>(
        [this](GrabCurrentWeatherSetArg& current) { current.WeatherSet = GetCurrentWeatherSet(); });
}

bool EnvironmentController::IsLive(int weatherIndex) const {
    return size_t(weatherIndex) < _live.size() && _live[size_t(weatherIndex)];
}

std::vector<std::string> EnvironmentController::GetCurrentWeatherSet() const {
    std::vector<std::string> keys;
    for (size_t place = 0; place < _schedule.size(); ++place) {
        const std::string& key = _schedule[place].key;
        if (_live[place] && std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
    }
    return keys;
}

void EnvironmentController::CheckWeatherToDestroy(int weatherIndex, Fix now) {
    if (!IsLive(weatherIndex) || !HasWeatherEnded(_schedule[size_t(weatherIndex)], now)) return;
    SetLive(size_t(weatherIndex), false);
    TellChange();
}

void EnvironmentController::OnFixedUpdate(Fix currentTime, Fix) {
    if (_times.TakeTurn(LAST_UPDATE_WEATHER_TIME_KEY, UpdateWeatherInterval, currentTime))
        UpdateNewWeathers(currentTime);
}

void EnvironmentController::UpdateNewWeathers(Fix now) {
    bool hasChanged = false;
    for (const bool live : {false, true}) {
        for (size_t place = 0; place < _schedule.size(); ++place) {
            if (IsWeatherDue(_schedule[place], now) == live) hasChanged |= SetLive(place, live);
        }
    }
    if (hasChanged) TellChange();
}

bool EnvironmentController::SetLive(size_t place, bool live) { return bool(std::exchange(_live[place], live)) != live; }

void EnvironmentController::TellChange() {
    _events.Dispatch<ON_WEATHER_CHANGE>();
    _cues.Tell<ON_WEATHER_CHANGE>();
}

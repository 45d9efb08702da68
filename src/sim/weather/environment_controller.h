#pragma once

#include <span>
#include <string>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/data/rows/map_rows.h"

class Cues;
class DataUtil;

// Starts and ends the weather of the map's schedule. Checks about once a second.
class EnvironmentController : public ControllerBasic {
public:
    explicit EnvironmentController(Scope& match);

    std::span<const WeatherConfig> GetWeatherConfigList() const { return _schedule; }
    bool IsLive(int weatherIndex) const;
    std::vector<std::string> GetCurrentWeatherSet() const;  // The keys of the current weathers, each once.

    // Ends a weather whose time is over, without waiting for the next check.
    void CheckWeatherToDestroy(int weatherIndex, Fix now);

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override { hash.Shared("live", _live); }

private:
    void UpdateNewWeathers(Fix now);
    bool SetLive(size_t place, bool live);  // True if this changes the state.
    void TellChange();

    DataUtil& _times;
    Cues& _cues;
    std::span<const WeatherConfig> _schedule;
    std::vector<uint8_t> _live;  // Whether each weather of the schedule is active.
};

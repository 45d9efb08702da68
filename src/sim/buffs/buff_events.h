#pragma once

#include <string>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/buffs/game_buff.h"

// A buff has begun or ended. Those that a saved run brings are not announced: whoever mirrors buffs reads the list
// first.
struct ON_GAME_BUFF_ADDED : EventWith<const GameBuff> {};
struct ON_GAME_BUFF_REMOVED : EventWith<const GameBuff> {};

struct WaveArg {
    int Value = 0;  // The id of its row.
};
struct ON_GENERATE_ENEMY_FINISH : EventWith<WaveArg> {};  // All enemies of a wave have been made.

// The weather has changed, and which kinds there are now.
struct ON_WEATHER_CHANGE : EventWithout {};
struct GrabCurrentWeatherSetArg {
    std::vector<std::string> WeatherSet;
};
struct GRAB_CURRENT_WEATHER_SET : EventWith<GrabCurrentWeatherSetArg> {};

#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/buffs/game_buff_base.h"

// A buff has begun or ended. Loading a run does not raise these events, so read GetBuffList at the start.
struct ON_GAME_BUFF_ADDED : EventWith<const GameBuffBase> {};
struct ON_GAME_BUFF_REMOVED : EventWith<const GameBuffBase> {};

// Asks for the extra tag that the player's units with this key got in this match, or "".
struct GrabExtraTagByKeyArg {
    std::string_view Key;
    int64_t PlayerId = 0;
    std::string ExtraTag;
};
struct GRAB_EXTRA_TAG_BY_KEY : EventWith<GrabExtraTagByKeyArg> {};

struct WaveArg {
    int Value = 0;  // The id of the wave's row.
};
struct ON_GENERATE_ENEMY_FINISH : EventWith<WaveArg> {};  // All enemies of a wave have been created.

// Raises the level of the player's soldier groups and towers with this key.
struct BuffUpgradeFightUnitArg {
    int64_t PlayerId = 0;
    std::string Target;
};
struct ON_BUFF_UPGRADE_FIGHT_UNIT : EventWith<BuffUpgradeFightUnitArg> {};

// ON_WEATHER_CHANGE: the weather has changed. GRAB_CURRENT_WEATHER_SET: asks for the current kinds of weather.
struct ON_WEATHER_CHANGE : EventWithout {};
struct GrabCurrentWeatherSetArg {
    std::vector<std::string> WeatherSet;
};
struct GRAB_CURRENT_WEATHER_SET : EventWith<GrabCurrentWeatherSetArg> {};

#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/buffs/game_buff_base.h"

// Loading a run does not raise these events for its saved buffs. GetBuffList returns them.
struct ON_GAME_BUFF_ADDED : EventWith<const GameBuffBase> {};
struct ON_GAME_BUFF_REMOVED : EventWith<const GameBuffBase> {};

// Asks which extra tag the player's units with this key have. The tag stays empty if they have none.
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

struct ON_WEATHER_CHANGE : EventWithout {};
struct GrabCurrentWeatherSetArg {
    std::vector<std::string> WeatherSet;
};
struct GRAB_CURRENT_WEATHER_SET : EventWith<GrabCurrentWeatherSetArg> {};

#pragma once

#include <string_view>

// Keys under which DataUtil stores times, as floats. A key is missing until its event has happened.

// Each key stores the run's playing time when its event happened, in seconds of real time.
inline constexpr std::string_view HeadquarterRepairTimeKey = "HEADQUARTER_REPAIR_TIME";  // When the repair was ordered.
inline constexpr std::string_view FirstBuiltHouseTimeKey = "FIRST_BUILT_HOUSE_TIME";     // The first house was placed.
inline constexpr std::string_view FirstBuiltFarmTimeKey = "FIRST_BUILT_FARM_TIME";

// The match time in seconds when a farm was last built or upgraded.
inline constexpr std::string_view FarmBuildFinishedGameTimeKey = "FARM_BUILD_FINISHED_GAME_TIME";

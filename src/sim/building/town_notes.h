#pragma once

#include <string_view>

// Times that the town stores in DataUtil, as floats, for the hints to newcomers. Each is missing until its event has
// happened.

// In seconds of real time.
inline constexpr std::string_view HeadquarterRepairTimeKey = "HEADQUARTER_REPAIR_TIME";  // The repair was ordered.
inline constexpr std::string_view FirstBuiltHouseTimeKey = "FIRST_BUILT_HOUSE_TIME";     // The first house was placed.
inline constexpr std::string_view FirstBuiltFarmTimeKey = "FIRST_BUILT_FARM_TIME";

// The match time in seconds when the last farm was finished.
inline constexpr std::string_view FarmBuildFinishedGameTimeKey = "FARM_BUILD_FINISHED_GAME_TIME";

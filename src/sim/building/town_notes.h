#pragma once

#include <string_view>

// What the town notes among the floats of the run's store, for the hints that wait for it. Absent until it happens.

// In seconds of real time.
inline constexpr std::string_view HeadquarterRepairTimeKey = "HEADQUARTER_REPAIR_TIME";  // The rebuilding was ordered.
inline constexpr std::string_view FirstBuiltHouseTimeKey = "FIRST_BUILT_HOUSE_TIME";  // When the first one was placed.
inline constexpr std::string_view FirstBuiltFarmTimeKey = "FIRST_BUILT_FARM_TIME";

// In seconds of match time, of the farm that was finished last.
inline constexpr std::string_view FarmBuildFinishedGameTimeKey = "FARM_BUILD_FINISHED_GAME_TIME";

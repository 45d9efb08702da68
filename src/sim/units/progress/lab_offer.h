#pragma once

#include <vector>

#include "sim/units/progress/level_up_content.h"

class LabModel;
class SeededRandom;
struct LevelConfig;

// Draws the offer for the town's next level: discoveries, buildings and resources.
std::vector<LevelUpSelection> DrawLabSelections(const LabModel& lab, const LevelConfig& level, int headquarterLevel,
                                                SeededRandom& random);

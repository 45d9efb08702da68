#pragma once

#include <vector>

#include "sim/units/progress/level_up_content.h"

class LabModel;
class SeededRandom;
struct LevelConfig;

// Draws what the town's next level offers: up to three discoveries, one or two buildings of which the player may have
// more, and the level's resources.
std::vector<LevelUpSelection> DrawLabSelections(const LabModel& lab, const LevelConfig& level, int headquarterLevel,
                                                SeededRandom& random);

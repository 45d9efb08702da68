#pragma once

#include <cstddef>
#include <vector>

#include "sim/units/progress/level_up_content.h"

class SeededRandom;

// Up to `count` different choices by their weights. Where there are no more than that, they come as they stand.
std::vector<LevelUpSelection> DrawByWeight(const std::vector<LevelUpSelection>& choices, size_t count,
                                           SeededRandom& random);

// Up to `count` different choices, shuffled, of cards that the player owns. Among several, one may be a card that the
// player lacks, to show what there is. Where there are no more than that, they come as they stand.
std::vector<LevelUpSelection> DrawHand(std::vector<LevelUpSelection> choices, size_t count, SeededRandom& random);

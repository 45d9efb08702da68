#pragma once

#include <cstddef>
#include <vector>

#include "sim/units/progress/level_up_content.h"

class SeededRandom;

// Draws up to `count` different choices by weight.
std::vector<LevelUpSelection> DrawByWeight(const std::vector<LevelUpSelection>& choices, size_t count,
                                           SeededRandom& random);

// Draws up to `count` different choices, shuffled. At most one of them needs a card that the player lacks.
// If there are no more choices than `count`, returns all of them unchanged.
std::vector<LevelUpSelection> DrawHand(std::vector<LevelUpSelection> choices, size_t count, SeededRandom& random);

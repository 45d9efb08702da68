#pragma once

#include <cstddef>
#include <vector>

#include "sim/units/progress/level_up_content.h"

class SeededRandom;

// Draws up to `count` different choices by weight.
std::vector<LevelUpSelection> DrawByWeight(const std::vector<LevelUpSelection>& choices, size_t count,
                                           SeededRandom& random);

// Returns the choices unchanged if there are at most `count`. Otherwise draws up to `count` of them in random order.
// At most one drawn choice needs a card that the player lacks.
std::vector<LevelUpSelection> DrawHand(std::vector<LevelUpSelection> choices, size_t count, SeededRandom& random);

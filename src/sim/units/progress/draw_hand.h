#pragma once

#include <cstddef>
#include <vector>

#include "sim/units/progress/level_up_content.h"

class SeededRandom;

// Draws up to `count` different choices by weight. If there are no more choices than `count`, returns all in their
// order.
std::vector<LevelUpSelection> DrawByWeight(const std::vector<LevelUpSelection>& choices, size_t count,
                                           SeededRandom& random);

// Draws up to `count` different choices, shuffled. If it draws several, one may have a card that the player lacks. If
// there are no more choices than `count`, returns all in their order.
std::vector<LevelUpSelection> DrawHand(std::vector<LevelUpSelection> choices, size_t count, SeededRandom& random);

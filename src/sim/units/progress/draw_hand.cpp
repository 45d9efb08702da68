/*
 * Draws a hand of level-up choices by weight, without repeating an entry. All chance comes from
 * the given SeededRandom, so the same state and choices give the same hand, and changing the
 * number or order of draws changes every later result.
 */
#include "sim/units/progress/draw_hand.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/random/seeded_random.h"
#include "sim/math/math_util.h"

namespace {

int WeightOfChoice(const LevelUpSelection& selection) {
    return std::visit([](const auto& choice) { return choice.weight; }, selection);
}

}  // namespace

std::vector<LevelUpSelection> DrawByWeight(const std::vector<LevelUpSelection>& choices, size_t count,
                                           SeededRandom& random) {
    return MathUtil::WeightedRandomSelectNoDuplicate(choices, count, WeightOfChoice, [&] { return random.Next(); });
}

std::vector<LevelUpSelection> DrawHand(std::vector<LevelUpSelection> choices, size_t count, SeededRandom& random) {
    // Returns all choices in their given order and draws no number.
    if (count >= choices.size()) return choices;
    std::vector<LevelUpSelection> hand;
    // In a hand of two or more, one card may come from all choices, active or not. A single card
    // must be active.
    if (const auto* any =
            count > 1 ? MathUtil::WeightedRandomSelectOne(choices, WeightOfChoice, random.Next()) : nullptr) {
        // Copied before the erase, because `any` points into `choices`.
        hand.push_back(*any);
        choices.erase(choices.begin() + (any - choices.data()));
    }
    std::erase_if(choices, [](const LevelUpSelection& choice) { return !IsActive(choice); });
    // Fills the remaining places: 2 of 3 after a first card. The hand stays smaller if too few
    // active choices are left.
    std::ranges::move(DrawByWeight(choices, count - hand.size(), random), std::back_inserter(hand));

    // Shuffles without std::shuffle, because its results depend on the library.
    for (int left = int(hand.size()); left > 1; --left)
        std::swap(hand[size_t(random.Next(0, left))], hand[size_t(left - 1)]);
    return hand;
}

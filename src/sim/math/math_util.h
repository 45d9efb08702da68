#pragma once

#include <functional>
#include <string_view>
#include <vector>

// Choices that the game data describes: by weight, and by conditions.
namespace MathUtil {

// The item that `random`, a number from 0 on, falls on; none when all weights are 0.
template <typename T, typename Weight>
const T* WeightedRandomSelectOne(const std::vector<T>& items, Weight&& weight, int32_t random) {
    int32_t total = 0;
    for (const T& item : items) total += weight(item);
    if (total <= 0) return nullptr;
    int32_t left = random % total;
    for (const T& item : items) {
        left -= weight(item);
        if (left < 0) return &item;
    }
    return nullptr;
}

// Up to `count` different items in the order of drawing; all of them, as they stand, when there are no more than that.
// `next` gives the random numbers.
template <typename T, typename Weight, typename Random>
std::vector<T> WeightedRandomSelectNoDuplicate(const std::vector<T>& items, size_t count, Weight&& weight,
                                               Random&& next) {
    if (count >= items.size()) return items;
    std::vector<T> left = items, chosen;
    for (size_t draw = 0; draw < count; ++draw) {
        const T* item = WeightedRandomSelectOne(left, weight, next());
        if (!item) break;
        chosen.push_back(*item);
        left.erase(left.begin() + (item - left.data()));
    }
    return chosen;
}

// Evaluates a condition such as 1&(2|3), in which & binds tighter. `holds` tells whether a number does.
bool ParseLogicalExpression(std::string_view condition, const std::function<bool(int)>& holds);

}  // namespace MathUtil

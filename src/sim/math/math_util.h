#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/math/random_helper.h"
#include "sim/math/vectord.h"

namespace MathUtil {

// Picks an item by weight. `random` is any number from 0 on. Null if all weights are 0.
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

// The index that WeightedRandomSelectOne picks from a list of weights; 0 if all weights are 0.
int WeightedRandomSelectOneIndex(const std::vector<int>& weights, int32_t random);

// WeightedRandomSelectOne for the simulation: takes a seed in place of a random number.
template <typename T, typename Weight>
const T* WeightedRandomSelectOneFix(const std::vector<T>& items, Weight&& weight, int32_t seed) {
    return WeightedRandomSelectOne(items, weight, RandomHelper::Next(seed));
}

// Draws `count` different items, or fewer if too few items have a weight above 0. A list of at most `count` items is
// returned unchanged.
template <typename T, typename Weight, typename Random>
std::vector<T> WeightedRandomSelectNoDuplicate(std::vector<T> items, size_t count, Weight&& weight, Random&& next) {
    if (count >= items.size()) return items;
    std::vector<T> chosen;
    for (size_t draw = 0; draw < count; ++draw) {
        const T* item = WeightedRandomSelectOne(items, weight, next());
        if (!item) continue;
        chosen.push_back(*item);
        items.erase(items.begin() + (item - items.data()));
    }
    return chosen;
}

// Like WeightedRandomSelectNoDuplicate, but can draw an item more than once. It, too, returns a list of at most `count`
// items unchanged.
template <typename T, typename Weight, typename Random>
std::vector<T> WeightedRandomSelectContainsDuplicate(const std::vector<T>& items, size_t count, Weight&& weight,
                                                     Random&& next) {
    if (count >= items.size()) return items;
    std::vector<T> chosen;
    for (size_t draw = 0; draw < count; ++draw) {
        if (const T* item = WeightedRandomSelectOne(items, weight, next())) chosen.push_back(*item);
    }
    return chosen;
}

// Evaluates a condition such as 1&(2|3), where & binds tighter than |. `holds` returns whether a number is true.
bool ParseLogicalExpression(std::string_view condition, const std::function<bool(int)>& holds);

// The index of the first entry >= `item`, or else the last index. -1 for an empty list. `compare(entry, item)` is
// positive if `entry` is less than `item`.
template <typename T, typename Compare>
int BinarySearchBiggerOrEqual(const std::vector<T>& list, const T& item, Compare&& compare) {
    const auto found = std::ranges::partition_point(list, [&](const T& entry) { return compare(entry, item) > 0; });
    return std::min(int(found - list.begin()), int(list.size()) - 1);
}

template <typename T>
constexpr bool InRange(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
    return min <= value && value <= max;
}

constexpr bool XYInDistance(TileIndex a, TileIndex b, int distance) {
    return InRange(a.x - b.x, -distance, distance) && InRange(a.y - b.y, -distance, distance);
}

// Maps `value` linearly from [a, b] to [c, d]. A value outside [a, b] gives c or d.
constexpr float Remap(float value, float a, float b, float c, float d) {
    return Lerp(c, d, a == b ? 0 : std::clamp((value - a) / (b - a), 0.0f, 1.0f));
}

// Returns "+5" for 5, and "5" for -5. Amounts per game day (`isPerHour`) never get a sign.
std::string ToCountStr(int count, bool isPerHour);
std::string ToSignedCountStr(int count);  // Always with a sign: "+0".
std::string IntToRoman(int number);       // Empty below 1.

}  // namespace MathUtil

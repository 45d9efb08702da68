#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "sim/math/random_helper.h"
#include "sim/math/vectord.h"

// Choices by weight and by conditions, and small work with numbers.
namespace MathUtil {

// The item that `random`, a number from 0 on, falls on; null when all weights are 0.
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

// As WeightedRandomSelectOne, among bare weights: the place of one, or 0.
int WeightedRandomSelectOneIndex(const std::vector<int>& weights, int32_t random);

// WeightedRandomSelectOne for the simulation, where a seed stands for the random number.
template <typename T, typename Weight>
const T* WeightedRandomSelectOneFix(const std::vector<T>& items, Weight&& weight, int32_t seed) {
    return WeightedRandomSelectOne(items, weight, RandomHelper::Next(seed));
}

// Up to `count` different items in the order of drawing; all of them, as they stand, when there are no more than that.
// `next` gives the random numbers.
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

// As WeightedRandomSelectNoDuplicate, but an item can be drawn again.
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

// Evaluates a condition such as 1&(2|3), in which & binds tighter. `holds` tells whether a number does.
bool ParseLogicalExpression(std::string_view condition, const std::function<bool(int)>& holds);

// In a rising list, the place of the first entry that is no less than `item`; the last place if all are less, so -1
// in an empty list. `compare(entry, item)` is above 0 while the item lies behind the entry.
template <typename T, typename Compare>
int BinarySearchBiggerOrEqual(const std::vector<T>& list, const T& item, Compare&& compare) {
    const auto found = std::ranges::partition_point(list, [&](const T& entry) { return compare(entry, item) > 0; });
    return std::min(int(found - list.begin()), int(list.size()) - 1);
}

// Whether the value lies in [min, max].
template <typename T>
constexpr bool InRange(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
    return min <= value && value <= max;
}

// Whether two tiles are no further apart than that on either axis.
constexpr bool XYInDistance(TileIndex a, TileIndex b, int distance) {
    return InRange(a.x - b.x, -distance, distance) && InRange(a.y - b.y, -distance, distance);
}

// For what is shown: as `value` goes from a to b, the result goes from c to d, and no further.
constexpr float Remap(float value, float a, float b, float c, float d) {
    return Lerp(c, d, a == b ? 0 : std::clamp((value - a) / (b - a), 0.0f, 1.0f));
}

// A gain has its plus, unless it is a rate; a loss has no sign.
std::string ToCountStr(int count, bool isPerHour);
std::string ToSignedCountStr(int count);  // Always with a sign: "+0".
std::string IntToRoman(int number);       // Empty below 1.

}  // namespace MathUtil

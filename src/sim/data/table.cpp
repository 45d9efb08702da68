/*
 * Sorts the positions of a table's rows by key, for the binary search in Table::Find.
 */
#include "sim/data/table.h"

#include <numeric>

#include "engine/base/log.h"

std::vector<uint32_t> SortKeys(const std::vector<std::string_view>& keys, std::string_view table) {
    std::vector<uint32_t> places(keys.size());
    std::iota(places.begin(), places.end(), 0);
    const auto key = [&](uint32_t place) { return keys[place]; };
    // Stable, so rows with equal keys keep their order and Find's lower_bound meets the first of
    // them.
    std::ranges::stable_sort(places, {}, key);
    const auto repeated = std::ranges::adjacent_find(places, {}, key);
    // Only the first repeated key in sorted order is logged.
    if (repeated != places.end()) LogError("{}: {} stands twice; the first row counts", table, key(*repeated));
    return places;
}

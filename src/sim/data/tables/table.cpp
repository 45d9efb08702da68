/*
 * Builds and searches the indexes of a table. The ids are sorted as pairs with the row's place,
 * and the keys as places alone, so the rows themselves keep their order.
 */
#include "sim/data/tables/table.h"

#include <numeric>

#include "engine/base/log.h"

void TableIndex::IndexIds(const std::vector<int>& ids) {
    for (uint32_t place = 0; place < ids.size(); ++place) _byId.emplace_back(ids[place], place);
    std::ranges::sort(_byId);
}

void TableIndex::IndexKeys(const std::vector<std::string_view>& keys, std::string_view table) {
    _byKey.resize(keys.size());
    std::iota(_byKey.begin(), _byKey.end(), 0);
    const auto key = [&](uint32_t place) { return keys[place]; };
    // Stable, so rows with the same key stay in table order and Find gets the first.
    std::ranges::stable_sort(_byKey, {}, key);
    const auto repeated = std::ranges::adjacent_find(_byKey, {}, key);
    if (repeated != _byKey.end()) LogError("{}: {} stands twice; the first row counts", table, key(*repeated));
}

size_t TableIndex::PlaceOfId(int id) const {
    // Place 0 is the lowest possible: with (7, 2) and (7, 5), a search for 7 finds place 2.
    const auto found = std::ranges::lower_bound(_byId, std::pair(id, uint32_t(0)));
    return found != _byId.end() && found->first == id ? found->second : Nowhere;
}

#pragma once

#include <algorithm>
#include <vector>

#include "engine/containers/ordered_map.h"

// The game does not use these functions yet.
namespace Miscs {

// Whether the list contains selector(target) for any of the targets.
template <typename T, typename Target, typename Selector>
bool ContainOneOf(const std::vector<T>& list, const std::vector<Target>& targets, Selector selector) {
    return std::ranges::any_of(targets, [&](const Target& target) {
        return std::ranges::find(list, std::invoke(selector, target)) != list.end();
    });
}

// Returns an empty value if the index is negative or the list is empty.
template <typename T>
T IndexOrLast(const std::vector<T>& list, int index) {
    if (index < 0 || list.empty()) return {};
    return list[std::min(size_t(index), list.size() - 1)];
}

template <typename Key, typename Value, typename Predicate>
void RemoveIf(OrderedMap<Key, Value>& map, Predicate predicate) {
    for (const auto& entry : map) {
        if (predicate(entry)) map.Remove(entry.first);
    }
}

}  // namespace Miscs

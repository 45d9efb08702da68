#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/record/record.h"
#include "sim/math/fix.h"
#include "sim/math/mathd.h"

// In a list of changes, a positive count is a gain and a negative count is a cost.

// An amount of a resource, by key.
struct ResourceKeyPair {
    std::string key;
    int count = 0;

    bool operator==(const ResourceKeyPair&) const = default;
    RECORD(ResourceKeyPair, key, count)
};

// A price to pay once, and the upkeep for each game day.
struct ResourceCost {
    std::vector<ResourceKeyPair> resources, upkeep;
};

// Combines two parallel lists of a table. If one is longer, its rest is ignored.
inline std::vector<ResourceKeyPair> PairResources(const std::vector<std::string>& keys,
                                                  const std::vector<int>& counts) {
    std::vector<ResourceKeyPair> pairs;
    for (size_t place = 0; place < keys.size() && place < counts.size(); ++place)
        pairs.push_back({keys[place], counts[place]});
    return pairs;
}

// Splits a list of changes into gains and costs.
inline void SplitBySign(const std::vector<ResourceKeyPair>& changes, std::vector<ResourceKeyPair>& gains,
                        std::vector<ResourceKeyPair>& costs) {
    gains.clear();
    costs.clear();
    for (const ResourceKeyPair& change : changes) {
        if (change.count != 0) (change.count > 0 ? gains : costs).push_back(change);
    }
}

inline void AddResources(std::vector<ResourceKeyPair>& sums, const std::vector<ResourceKeyPair>& changes,
                         int sign = 1) {
    for (const ResourceKeyPair& change : changes) {
        auto sum = std::ranges::find(sums, change.key, &ResourceKeyPair::key);
        if (sum == sums.end()) sum = sums.insert(sums.end(), {change.key, 0});
        sum->count += sign * change.count;
    }
}

// An amount of a resource, by the id of its row.
struct ResourcePair {
    int resource_id = 0;
    int count = 0;

    bool operator==(const ResourcePair&) const = default;
    RECORD(ResourcePair, resource_id, count)
};

// What a building makes or uses up in a game day.
struct ResourceKeyPairBuff {
    std::string key;
    int count = 0;
    Fix BuffRatio = Fix::One;  // The factor from the neighbours and the weather. Not included in `count`.

    ResourceKeyPair ToResourceKeyPair() const { return {key, Mathd::CeilToInt(Fix(count) * BuffRatio)}; }
};

// How an upgrade changes the amount of a resource. For display.
struct ResourceKeyPairDelta {
    std::string key;
    int beforeCount = 0;
    int deltaChange = 0;
    bool isPerHour = false;  // True if the amounts are per game day, despite the name.

    int AfterCount() const { return beforeCount + deltaChange; }
};

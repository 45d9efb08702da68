/*
 * Rolls random amounts for a level's resources, on a copy that leaves the row unchanged.
 */
#include "sim/data/rows/progress_rows.h"

#include <cmath>

#include "engine/random/random.h"

std::vector<ResourceKeyPair> LevelConfig::RandomResources(Random& random) const {
    std::vector<ResourceKeyPair> resources = PairResources(res_keys, res_counts);
    for (ResourceKeyPair& resource : resources) {
        // In the default rounding mode, halves go to the even number: a count of 3 gives the
        // bounds 2 (from 2.4) and 4 (from 4.5).
        const auto times = [&](float factor) { return int(std::nearbyint(float(resource.count) * factor)); };
        resource.count = random.Int(times(0.8f), times(1.5f));
    }
    return resources;
}

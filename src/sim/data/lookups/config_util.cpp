/*
 * Follows the map id in a story or free match row to the row of the map.
 */
#include "sim/data/lookups/config_util.h"

#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

const MapConfig* ConfigUtil::GetMapConfig(const Configurator& tables, const StoryMapConfig* story) {
    return story ? tables.Get<MapConfig>().At(story->map_id) : nullptr;
}

const MapConfig* ConfigUtil::GetMapConfig(const Configurator& tables, const FreeMapConfig* freeMap, int index) {
    // A negative index becomes a huge size_t, so it fails this comparison too.
    if (!freeMap || size_t(index) >= freeMap->map_list.size()) return nullptr;
    return tables.Get<MapConfig>().At(freeMap->map_list[size_t(index)]);
}

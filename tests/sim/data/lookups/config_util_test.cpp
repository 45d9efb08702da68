/*
 * Checks that GetMapConfig finds the map row of a story or free map.
 */
#include "sim/data/lookups/config_util.h"

#include <gtest/gtest.h>

#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

namespace config_util_test {

TEST(ConfigUtil, FindsTheMapOfAMode) {
    using ConfigUtil::GetMapConfig;
    Configurator tables;
    tables.Set<MapConfig>({{.id = 0}, {.id = 1}, {.id = 2}});
    const StoryMapConfig story{.map_id = 1};
    const FreeMapConfig freeMap{.map_list = {2, 9}};
    EXPECT_EQ(GetMapConfig(tables, &story)->id, 1);
    EXPECT_EQ(GetMapConfig(tables, &freeMap, 0)->id, 2);
    // Indexes -1 and 2 lie outside the list, and index 1 names map 9, which has no row.
    for (const int index : {-1, 1, 2}) EXPECT_FALSE(GetMapConfig(tables, &freeMap, index)) << index;
    // The index argument alone chooses the overload here.
    EXPECT_FALSE(GetMapConfig(tables, nullptr) || GetMapConfig(tables, nullptr, 0));
}

}  // namespace config_util_test

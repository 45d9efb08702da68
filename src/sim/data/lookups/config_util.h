#pragma once

#include <vector>

#include "engine/record/record.h"

class Configurator;
struct MapConfig;
struct StoryMapConfig;

// The maps for free matches after a story map has been won. Not in use: no table has such rows.
struct FreeMapConfig {
    int id = 0;
    std::vector<int> map_list;
    int pre_story_map_id = 0;
    RECORD(FreeMapConfig, id, map_list, pre_story_map_id)
};

// Finds the map of a story match or a free match. Null if the row is null or the map is unknown.
namespace ConfigUtil {

const MapConfig* GetMapConfig(const Configurator& tables, const StoryMapConfig* story);
const MapConfig* GetMapConfig(const Configurator& tables, const FreeMapConfig* freeMap, int index);

}  // namespace ConfigUtil

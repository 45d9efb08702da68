#pragma once

#include <vector>

#include "engine/record/record.h"

class Configurator;
struct MapConfig;
struct StoryMapConfig;

// Unused. The maps for free matches, which become available after a story map has been won.
struct FreeMapConfig {
    int id = 0;
    std::vector<int> map_list;
    int pre_story_map_id = 0;
    RECORD(FreeMapConfig, id, map_list, pre_story_map_id)
};

// Finds the map for a row of a game mode. Null for a null row or an unknown map.
namespace ConfigUtil {

const MapConfig* GetMapConfig(const Configurator& tables, const StoryMapConfig* story);
const MapConfig* GetMapConfig(const Configurator& tables, const FreeMapConfig* freeMap, int index);

}  // namespace ConfigUtil

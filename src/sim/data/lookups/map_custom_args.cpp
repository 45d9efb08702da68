/*
 * Finds a named argument in a map's `custom_args`, where names and values alternate.
 */
#include "sim/data/lookups/map_custom_args.h"

#include <sstream>

#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

std::string GetMapCustomArgByKey(const Scope& match, std::string_view key) {
    const MapConfig* map = match.Need<Configurator>().Get<MapConfig>().At(match.Need<MatchSetup>().mapId);
    return map ? GetMapCustomArgByKey(*map, key) : "";
}

std::string GetMapCustomArgByKey(const MapConfig& map, std::string_view key) {
    std::istringstream pairs(map.custom_args);  // Such as rm_bd_res|0.5|tree_pf|_snow
    // Reading in pairs keeps a value from being taken for a name. The first of two equal names
    // wins, and a last name without a value is ignored.
    for (std::string name, value; std::getline(pairs, name, '|') && std::getline(pairs, value, '|');) {
        if (name == key) return value;
    }
    return "";
}

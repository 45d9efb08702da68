#pragma once

#include <cstdint>

// What lies on a tile of the map. Saved as its number.
enum class TileType : uint8_t {
    // The pieces of a shore, each turned four ways; only maps made by hand have them.
    CORNER_0,
    CORNER_1,
    CORNER_2,
    CORNER_3,
    INNER_0,
    INNER_1,
    INNER_2,
    INNER_3,
    EDGE_0,
    EDGE_1,
    EDGE_2,
    EDGE_3,

    LAND,
    TREE,
    STONE,
    AREA_CENTER,
    WATER,
    AURA,
    STONE_RES,  // This and the next two are natural resources that a worker can remove.
    TREE_RES,
    AURA_RES,
    ENEMY_LAND,  // Never unlocked.
};

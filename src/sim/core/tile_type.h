#pragma once

#include <cstdint>

// The ground of a map tile. Saved as a number.
enum class TileType : uint8_t {
    // Pieces of a terrain's edge. IsTerrainEdge returns true for them.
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

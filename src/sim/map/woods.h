#pragma once

#include "engine/random/seeded_random.h"
#include "sim/map/map_model_dao.h"

// Grows the woods of a new map, in the order of its operations.
class Woods {
public:
    Woods(const TileMap<TileType>& terrain, SeededRandom& random);

    // From the edge of a wood inwards, each tree is so much higher than the one before it.
    void Grow(Fix leastStep, Fix mostStep);

    // Where a wood is dense, a large tree may take the place of several.
    std::vector<TreeReplacementTile> PlantLargeTrees(const std::vector<TreeReplacementConfig>& kinds);

    TileMap<float> Heights() const;

private:
    bool IsTree(TileIndex tile) const { return _terrain.Get(tile, TileType::LAND) == TileType::TREE; }
    bool IsDense(TileIndex middle) const;

    const TileMap<TileType>& _terrain;
    SeededRandom& _random;
    TileMap<int> _heights;  // Whole numbers, since what is drawn next depends on them.
    TileMap<uint8_t> _replaced;
};

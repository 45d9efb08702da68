#pragma once

#include "engine/random/seeded_random.h"
#include "sim/map/map_model_dao.h"

// Grows the woods of a new map. To be called in the order of the functions.
class Woods {
public:
    Woods(const TileMap<TileType>& terrain, SeededRandom& random);

    // From the edge of a wood inwards, each tree is higher than the one before it, by a random step between the two.
    void Grow(Fix leastStep, Fix mostStep);

    // Replaces some trees in dense woods by large trees.
    std::vector<TreeReplacementTile> PlantLargeTrees(const std::vector<TreeReplacementConfig>& kinds);

    TileMap<float> Heights() const;

private:
    bool IsTree(TileIndex tile) const { return _terrain.Get(tile, TileType::LAND) == TileType::TREE; }
    bool IsDense(TileIndex middle) const;

    const TileMap<TileType>& _terrain;
    SeededRandom& _random;
    TileMap<int> _heights;  // Integers, because the next random numbers depend on them.
    TileMap<uint8_t> _replaced;
};

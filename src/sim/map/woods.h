#pragma once

#include "engine/random/seeded_random.h"
#include "sim/map/map_model_dao.h"

// Adds hills and large trees to the woods of a new map. Call its functions in the order of their declaration.
class Woods {
public:
    Woods(const TileMap<TileType>& terrain, SeededRandom& random);

    // Sets the heights of the hills under the trees, from 0 to 5.5. The edge of a wood has height 0.
    // From there inwards, the heights change by random steps.
    void Grow(Fix leastStep, Fix mostStep);

    // Replaces some trees in dense woods by large trees.
    std::vector<TreeReplacementTile> PlantLargeTrees(const std::vector<TreeReplacementConfig>& kinds);

    TileMap<float> Heights() const;

private:
    bool IsTree(TileIndex tile) const { return _terrain.Get(tile, TileType::LAND) == TileType::TREE; }
    bool IsDense(TileIndex middle) const;

    const TileMap<TileType>& _terrain;
    SeededRandom& _random;
    TileMap<int> _heights;  // The hills' heights in 1/10000. Integers, so that all devices get the same hills.
    TileMap<uint8_t> _replaced;
};

#pragma once

#include <vector>

#include "sim/map/tile_map.h"

class FlowFields;
class MatchView;
struct MapGrid;

// The ways of the enemies who are awake, and of an announced wave that sets out within a minute. Later changes of the
// match are not included.
class EnemyWays {
public:
    explicit EnemyWays(const MatchView& match);

    // Whether enemies would attack what is built there.
    bool AreNear(TileIndex place) const { return _endangered.Get(place, false); }

    // Whether an announced wave will come out of the fog there.
    bool ComeOutNear(TileIndex place) const;

private:
    void Follow(TileIndex tile, int spawnGroup);
    void Endanger(TileIndex tile);

    const MapGrid& _land;
    const FlowFields& _flow;
    TileMap<uint8_t> _lanes;  // A bit for each lane by which enemies come to the tile.
    TileMap<uint8_t> _endangered;
    std::vector<TileIndex> _exits;
};

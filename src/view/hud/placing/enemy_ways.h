#pragma once

#include <vector>

#include "sim/map/tile_map.h"

class FlowFields;
class MatchView;
struct MapGrid;

// A snapshot of where enemies go, and of where the next announced wave will come out of the fog.
class EnemyWays {
public:
    explicit EnemyWays(const MatchView& match);

    // Whether enemies are expected near the place.
    bool AreNear(TileIndex place) const { return _endangered.Get(place, false); }

    // Whether an announced wave will come out of the fog near the place.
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

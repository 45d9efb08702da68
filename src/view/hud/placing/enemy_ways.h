#pragma once

#include <vector>

#include "sim/map/tile_map.h"

class FlowFields;
class MatchView;
struct MapGrid;

// Where the enemies who are awake stand, and where they and a wave that sets out within a minute will come by: up to
// the first building in their way, which holds them up. Of a wave that is only announced, where it will come out of the
// fog. As the match is when this is made.
class EnemyWays {
public:
    explicit EnemyWays(const MatchView& match);

    // They would attack what is built there.
    bool AreNear(TileIndex place) const { return _endangered.Get(place, false); }

    // The player sees the sign of an announced wave there.
    bool ComeOutNear(TileIndex place) const;

private:
    void Follow(TileIndex tile, int spawnGroup);
    void Endanger(TileIndex tile);

    const MapGrid& _land;
    const FlowFields& _flow;
    TileMap<uint8_t> _lanes;  // A bit for each flow field by which they come there.
    TileMap<uint8_t> _endangered;
    std::vector<TileIndex> _exits;
};

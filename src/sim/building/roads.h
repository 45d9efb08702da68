#pragma once

#include "sim/core/cues.h"
#include "sim/map/map_grid.h"

enum class RoadStateType : int8_t { BUILT, EMPTY };  // EMPTY: planned, but not visible.

struct RoadDao {
    bool removing = false;  // No building needs this road tile any more. BuildNext will remove it.
    TileIndex index;
    RoadStateType state = RoadStateType::EMPTY;
    RECORD(RoadDao, removing, index, state)
};

// The roads around the buildings. They are only for display.
class Roads {
public:
    // Keeps `roads` and MapGrid::road up to date.
    Roads(std::vector<RoadDao>& roads, MapGrid& grid, Cues& cues);

    // Plans the road around a building, and removes the roads under it.
    void LayAround(TileIndex building, int width);
    // Marks a removed building's road for removal. Afterwards, call LayAround for all buildings nearby.
    void Withdraw(TileIndex building, int width);

    // Removes one tile of abandoned road or, if there is none, builds one planned tile.
    void BuildNext();
    void BuildAll();

private:
    bool CanBuild(const RoadDao& road) const;
    void Build(RoadDao& road);
    void Change(TileIndex tile, int8_t road);

    std::vector<RoadDao>& _roads;
    MapGrid& _grid;
    Cues& _cues;
};

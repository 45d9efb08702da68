#pragma once

#include "sim/core/cues.h"
#include "sim/map/map_grid.h"

enum class RoadStateType : int8_t { BUILT, EMPTY };  // EMPTY: planned, but not visible.

struct RoadDao {
    bool removing = false;  // No building needs it any more.
    TileIndex index;
    RoadStateType state = RoadStateType::EMPTY;
    RECORD(RoadDao, removing, index, state)
};

// A road surrounds every building. It is built and removed tile by tile. It is only for display: no rule uses it.
class Roads {
public:
    // Keeps `roads` and MapGrid::road up to date.
    Roads(std::vector<RoadDao>& roads, MapGrid& grid, Cues& cues);

    // LayAround plans the road around a building, and removes the roads under it. Withdraw gives up the road of a
    // removed building. Afterwards, call LayAround again for all buildings nearby.
    void LayAround(TileIndex building, int width);
    void Withdraw(TileIndex building, int width);

    // BuildNext removes one tile of abandoned road or, if there is none, builds one tile. BuildAll builds all planned
    // tiles. Only unlocked land gets roads.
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

#pragma once

#include "sim/core/cues.h"
#include "sim/map/map_grid.h"

enum class RoadStateType : int8_t { BUILT, EMPTY };  // Empty: planned, and not there to be seen.

struct RoadDao {
    bool removing = false;  // No building needs it any more.
    TileIndex index;
    RoadStateType state = RoadStateType::EMPTY;
    RECORD(RoadDao, removing, index, state)
};

// A road runs around every building. It is built and removed tile by tile, and only to be seen: no rule asks for it.
class Roads {
public:
    // Keeps the list, and MapGrid::road by it.
    Roads(std::vector<RoadDao>& roads, MapGrid& grid, Cues& cues);

    // Around a new building, which may stand on roads of others, and away from one that is gone. All that stand near it
    // need theirs laid again then.
    void LayAround(TileIndex building, int width);
    void Withdraw(TileIndex building, int width);

    // Only open land gets its road: one tile of it, or all at once.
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

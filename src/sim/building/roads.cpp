/*
 * Keeps the list of road tiles and the road layer of the grid in step. A tile is planned first,
 * built later, and finally marked and taken away. When a building goes, Withdraw marks the tiles
 * around it, and LayAround for the neighbours then clears the marks on the tiles they still need,
 * so the order of these calls matters.
 */
#include "sim/building/roads.h"

#include "sim/building/building_events.h"

// Shares the grid layer with the values of RoadStateType, 0 and 1, so it must differ from both.
constexpr int8_t NoRoad = -1;

Roads::Roads(std::vector<RoadDao>& roads, MapGrid& grid, Cues& cues) : _roads(roads), _grid(grid), _cues(cues) {
    // Must come before the loop, which writes to the grid at the index of each remaining road.
    std::erase_if(_roads, [&](const RoadDao& road) { return !_grid.road.Contains(road.index); });
    for (const RoadDao& road : _roads) _grid.road[road.index] = int8_t(road.state);
}

void Roads::LayAround(TileIndex building, int width) {
    std::erase_if(_roads, [&](const RoadDao& road) {
        const bool isCovered = _grid.coverCount[road.index] > 0;
        if (isCovered) Change(road.index, NoRoad);
        return isCovered;
    });
    for (RoadDao& road : _roads) {
        if (MapAlgorithms::IsTileInArea(road.index, building, width + 2)) road.removing = false;
    }
    for (const TileIndex tile : MapAlgorithms::GetOutlineIndexesByIndex(building, width)) {
        // The fallback 0 differs from NoRoad, so a tile that gets it is skipped before coverCount
        // is read.
        if (_grid.road.Get(tile, 0) != NoRoad || _grid.coverCount[tile] > 0) continue;
        _roads.push_back({.index = tile});
        // Written without Change, because a planned tile is not visible and needs no cue.
        _grid.road[tile] = int8_t(RoadStateType::EMPTY);
    }
}

void Roads::Withdraw(TileIndex building, int width) {
    for (RoadDao& road : _roads) road.removing |= MapAlgorithms::IsTileInArea(road.index, building, width + 2);
}

void Roads::BuildNext() {
    const auto gone = std::ranges::find(_roads, true, &RoadDao::removing);
    if (gone != _roads.end()) {
        Change(gone->index, NoRoad);
        _roads.erase(gone);
        return;
    }
    const auto next = std::ranges::find_if(_roads, [this](const RoadDao& road) { return CanBuild(road); });
    if (next != _roads.end()) Build(*next);
}

void Roads::BuildAll() {
    for (RoadDao& road : _roads) {
        if (CanBuild(road)) Build(road);
    }
}

bool Roads::CanBuild(const RoadDao& road) const {
    // A planned tile that fails this test stays in the list, and later calls try it again.
    return road.state == RoadStateType::EMPTY && _grid.terrain[road.index] == TileType::LAND &&
           _grid.IsTileUnlocked(road.index);
}

void Roads::Build(RoadDao& road) {
    road.state = RoadStateType::BUILT;
    Change(road.index, int8_t(road.state));
}

void Roads::Change(TileIndex tile, int8_t road) {
    _grid.road[tile] = road;
    _cues.Tell<ON_ROAD_CHANGED>({tile});
}

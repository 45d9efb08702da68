#include "sim/map/path_search.h"

#include <bit>

#include "sim/map/regions.h"

namespace {

constexpr int HiddenWeight = 100;
constexpr uint8_t Closed = 255;
constexpr TileIndex Rim = {1, 1};
constexpr std::array<TileIndex, 4> SearchOffsets = {{{-1, 0}, {0, -1}, {1, 0}, {0, 1}}};

}  // namespace

PathSearch::PathSearch(const MapGrid& grid, NavMap map)
    : _state(grid.state),
      _weights(grid.weights[size_t(map)]),
      _regions(NumberRegions(grid.Width(), [&](TileIndex tile) { return _weights[tile] != BlockedWeight; })),
      _foundBy(grid.Width() + 2, Closed),
      _costs(grid.Width()),
      _queue(_costs.Values().size()) {
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        if (_regions[tile] != 0) _foundBy[tile + Rim] = 0;
    });
}

std::vector<TileIndex> PathSearch::Find(TileIndex start, TileIndex end, Costs costs) {
    if (start == end && _regions.Contains(end)) return {end};
    if (!CanReach(start, end)) return {};
    Search(start, end, costs);
    return WalkBack(start, end);
}

// Checks the start's neighbours, because a walker may start on a closed tile.
bool PathSearch::CanReach(TileIndex start, TileIndex end) const {
    const int region = _regions.Get(end, 0);
    const auto leadsToEnd = [&](TileIndex offset) { return _regions.Get(start + offset, 0) == region; };
    return region != 0 && _regions.Contains(start) && std::ranges::any_of(SearchOffsets, leadsToEnd);
}

// A tile keeps the cost of the first path that finds it, even if a cheaper one follows.
void PathSearch::Search(TileIndex start, TileIndex end, Costs costs) {
    if (++_search == Closed) {
        for (uint8_t& foundBy : _foundBy.Values()) foundBy = foundBy == Closed ? Closed : 0;
        _search = 1;
    }
    _queue.Clear();
    const auto enter = [&](TileIndex tile, int cost) {
        _costs[tile] = cost;
        _queue.Enqueue({int16_t(tile.x), int16_t(tile.y)}, cost + Heuristic(tile, end));
    };
    const uint8_t search = _search;
    if (_foundBy[start + Rim] != Closed) _foundBy[start + Rim] = search;
    int sides[4];  // The offsets in _foundBy from a tile to its four neighbours.
    std::ranges::transform(SearchOffsets, sides, [&](TileIndex offset) { return _foundBy.PlaceOf(offset); });
    enter(start, 0);
    for (;;) {
        const Place place = _queue.Dequeue();
        const TileIndex tile = {place.x, place.y};
        if (tile == end) return;
        uint8_t* const foundBy = &_foundBy[tile + Rim];
        const int cost = _costs[tile];
        uint32_t newSides = 0;  // A bit mask, because a branch for each side would often be mispredicted.
        for (int side = 0; side < 4; ++side) newSides |= uint32_t(foundBy[sides[side]] < search) << side;
        for (; newSides != 0; newSides &= newSides - 1) {
            const int side = std::countr_zero(newSides);
            foundBy[sides[side]] = search;
            const TileIndex next = tile + SearchOffsets[size_t(side)];
            const bool isAvoided = costs.avoidsHidden && _state[next] != TileState::Unlocked;
            enter(next, cost + (isAvoided ? HiddenWeight : _weights[next]) +
                            (costs.obstacles ? (*costs.obstacles)[next] : 0));
        }
    }
}

// Goes back from the end, always to the neighbour with the lowest cost.
std::vector<TileIndex> PathSearch::WalkBack(TileIndex start, TileIndex end) const {
    std::vector<TileIndex> path = {end};
    while (path.back() != start) {
        const auto cost = [&](TileIndex offset) {
            const TileIndex next = path.back() + offset;
            if (next == start) return 0;
            return _foundBy[next + Rim] == _search ? _costs[next] : INT32_MAX;
        };
        path.push_back(path.back() + *std::ranges::min_element(SearchOffsets, {}, cost));
    }
    std::ranges::reverse(path);
    return path;
}

#include "sim/map/exploration_area.h"

#include <deque>

using MapAlgorithms::NeighborOffsetList4;

namespace {

constexpr int MostTilesSearched = 200;
constexpr int MostLand = 100;
// How far woods may be from the start, in tiles. Woods that border on the land may be farther away.
constexpr int WoodsReach = 15;

bool IsLand(const MapGrid& grid, TileIndex tile) {
    return grid.GetTileWeight(tile, NavMap::Soldier, false) == DefaultWeight;
}
bool IsOpen(const MapGrid& grid, TileIndex tile) { return grid.IsTileUnlocked(tile) || grid.IsTileWillUnlock(tile); }

class AreaSearch {
public:
    AreaSearch(const MapGrid& grid, TileIndex start, TileIndex headquarter)
        : _grid(grid), _start(start), _headquarter(headquarter), _isTaken(grid.Width()) {}

    ExplorationArea Run(const MapModel& land) {
        TakeLand();
        TakeWoods();
        TakeLargeTrees(land);
        TakePockets();
        return std::move(_area);
    }

private:
    bool CanTake(TileIndex tile) const { return _grid.CanUnlock(tile) && !_isTaken[tile] && !IsOpen(_grid, tile); }
    void Take(TileIndex tile) {
        _isTaken[tile] = true;
        _area.points.push_back(tile);
    }

    // Calls `visit(tile, index)` for each hidden tile beside points[index] that is not taken yet.
    // `visit` may add points.
    template <typename Visitor>
    void ForEachBeside(Visitor&& visit) {
        for (size_t place = 0; place < _area.points.size(); ++place) {
            for (const TileIndex offset : NeighborOffsetList4) {
                const TileIndex tile = _area.points[place] + offset;
                if (CanTake(tile)) visit(tile, place);
            }
        }
    }

    void TakeLand() {
        Take(_start);
        ForEachBeside([this](TileIndex tile, size_t) {
            if (!IsLand(_grid, tile) || _area.points.size() >= MostLand) return;
            Take(tile);
            const TileIndex offset = tile - _headquarter;
            if (std::abs(offset.x) > std::abs(_farthest.x)) _farthest.x = offset.x;
            if (std::abs(offset.y) > std::abs(_farthest.y)) _farthest.y = offset.y;
        });
        _area.landCount = int(_area.points.size());
    }

    void TakeWoods() {
        ForEachBeside([this](TileIndex tile, size_t place) {
            const bool isBesideLand = place < size_t(_area.landCount);
            if (!IsLand(_grid, tile) && (isBesideLand || IsOnItsSide(tile))) Take(tile);
        });
    }

    // Whether the tile is within WoodsReach of the start, and also in the rectangle from the headquarters to the
    // farthest land.
    bool IsOnItsSide(TileIndex tile) const {
        const auto isBetween = [](int offset, int farthest) {
            return offset * farthest >= 0 && std::abs(offset) <= std::abs(farthest);
        };
        const TileIndex offset = tile - _headquarter;
        return MapAlgorithms::IsTwoBuildingInRange(tile, _start, WoodsReach) && isBetween(offset.x, _farthest.x) &&
               isBetween(offset.y, _farthest.y);
    }

    void TakeLargeTrees(const MapModel& land) {
        const std::vector<TileIndex> points = _area.points;
        for (const TileIndex point : points) {
            for (const TreeReplacementTile& part : land.GetTileReplacementGroup(point)) {
                if (CanTake(part.Index)) Take(part.Index);
            }
        }
    }

    // Takes land whose neighbours are open or taken on at least three sides.
    void TakePockets() {
        ForEachBeside([this](TileIndex tile, size_t) {
            const auto closed = std::ranges::count_if(NeighborOffsetList4, [&](TileIndex offset) {
                return IsOpen(_grid, tile + offset) || _isTaken.Get(tile + offset, false);
            });
            if (closed >= 3 && IsLand(_grid, tile)) Take(tile);
        });
    }

    const MapGrid& _grid;
    const TileIndex _start, _headquarter;
    TileIndex _farthest;  // For each axis: the offset from the headquarters to the farthest land. Can be negative.
    TileMap<uint8_t> _isTaken;
    ExplorationArea _area;
};

}  // namespace

std::optional<TileIndex> FindFogEntryPoint(const MapGrid& grid, TileIndex tile) {
    TileMap<uint8_t> seen(grid.Width());
    if (!seen.Contains(tile)) return std::nullopt;
    seen[tile] = true;
    std::deque<TileIndex> queue = {tile};
    for (int examined = 0; examined < MostTilesSearched && !queue.empty(); ++examined) {
        const TileIndex found = queue.front();
        queue.pop_front();
        const bool isHiddenLand = grid.CanUnlock(found) && IsLand(grid, found) && !IsOpen(grid, found);
        for (const TileIndex offset : NeighborOffsetList4) {
            const TileIndex next = found + offset;
            if (isHiddenLand && IsLand(grid, next) && IsOpen(grid, next)) return found;
            if (seen.Contains(next) && !std::exchange(seen[next], true)) queue.push_back(next);
        }
    }
    return std::nullopt;
}

ExplorationArea FindExplorationArea(const MapModel& land, const MapGrid& grid, TileIndex start, TileIndex headquarter) {
    return AreaSearch(grid, start, headquarter).Run(land);
}

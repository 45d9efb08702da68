#include "sim/map/enemy_lane.h"

#include "sim/map/distances.h"
#include "sim/math/collision_detect_helper.h"

using CollisionDetectHelper::GetDirByDirIndex;
using MapAlgorithms::NeighborOffsetList4;

namespace {

class EnemyLane {
public:
    EnemyLane(const MapGrid& grid, const TileMap<int>& toHeadquarters)
        : _grid(grid), _toHeadquarters(toHeadquarters), _sides(grid.Width(), NotInLane) {}

    TileMap<int8_t> Make(TileIndex spawn) {
        const std::vector<TileIndex> route = LayRoute(spawn);
        const TileMap<int> toRoute = DistancesTo(route);
        const TileMap<int8_t> intoRoute = Directions(toRoute);

        std::vector<TileIndex> edge = route;
        for (int round = 0; round < 3; ++round) edge = Widen(edge);
        std::vector<TileIndex> beside;
        TileMap<int8_t> directions = Directions(DistancesToLane(beside));
        ResolveOpposed(directions, beside, toRoute, intoRoute);
        return directions;
    }

private:
    static constexpr int8_t NotInLane = -1, Joining = -2;

    auto IsOpen() const {
        return [this](TileIndex tile) { return _sides.Contains(tile) && !_grid.enemyObstacle[tile]; };
    }
    bool IsInLane(TileIndex tile) const { return _sides.Get(tile, NotInLane) >= 0; }

    // Lays the shortest path to the headquarters as the middle of the lane.
    std::vector<TileIndex> LayRoute(TileIndex spawn) {
        std::vector<TileIndex> route = {spawn};
        for (int side; (side = ShorterSide(_toHeadquarters, route.back())) >= 0;) {
            _sides[route.back()] = int8_t(side);
            route.push_back(route.back() + NeighborOffsetList4[size_t(side)]);
        }
        return route;
    }

    // Adds the open tiles around `edge` to the lane. Returns them as the new edge.
    std::vector<TileIndex> Widen(const std::vector<TileIndex>& edge) {
        std::vector<TileIndex> joining;
        for (const TileIndex tile : edge) {
            for (int direction = 0; direction < 8; ++direction) {
                const TileIndex next = tile + GetDirByDirIndex(direction);
                if (_sides.Get(next, Joining) != NotInLane || _toHeadquarters[next] == 0 ||
                    !IsFreeStep(tile, direction))
                    continue;
                _sides[next] = Joining;
                joining.push_back(next);
            }
        }
        std::vector<int8_t> sides;
        for (const TileIndex tile : joining) sides.push_back(SideOutwards(tile));
        for (size_t i = 0; i < joining.size(); ++i) _sides[joining[i]] = sides[i];
        return joining;
    }

    // A diagonal step is only free if both tiles beside it are open.
    bool IsFreeStep(TileIndex tile, int direction) const {
        const auto isOpen = [&](int way) { return IsOpen()(tile + GetDirByDirIndex(way % 8)); };
        return isOpen(direction) && (direction % 2 == 0 || (isOpen(direction + 1) && isOpen(direction + 7)));
    }

    // Returns a side that leads closer to the headquarters, preferably to a tile outside the lane.
    int8_t SideOutwards(TileIndex tile) const {
        int8_t inwards = NotInLane;
        for (int8_t side = 0; side < 4; ++side) {
            const TileIndex next = tile + NeighborOffsetList4[size_t(side)];
            if (_toHeadquarters.Get(next, FarAway) != _toHeadquarters[tile] - 1) continue;
            if (!IsInLane(next)) return side;
            if (inwards == NotInLane) inwards = side;
        }
        return inwards;
    }

    TileMap<int> DistancesTo(const std::vector<TileIndex>& tiles) const {
        TileMap<int> distances(_grid.Width(), FarAway);
        for (const TileIndex tile : tiles) distances[tile] = 1;
        SpreadDistances(distances, tiles, IsOpen());
        return distances;
    }

    // The distances to the lane. Also fills `beside` with the tiles next to the lane.
    TileMap<int> DistancesToLane(std::vector<TileIndex>& beside) const {
        TileMap<int> distances(_grid.Width(), FarAway);
        ForEachTile(_grid.Width(), [&](TileIndex tile) {
            const auto leadsIn = [&](TileIndex offset) { return IsInLane(tile + offset); };
            if (!IsOpen()(tile)) return;
            if (IsInLane(tile)) {
                distances[tile] = 1;
            } else if (_toHeadquarters[tile] == 0) {
                distances[tile] = 0;
            } else if (std::ranges::any_of(NeighborOffsetList4, leadsIn)) {
                distances[tile] = 2;
                beside.push_back(tile);
            }
        });
        SpreadDistances(distances, beside, IsOpen());
        return distances;
    }

    // Tiles in the lane keep the lane's direction. Other tiles lead towards a smaller distance.
    TileMap<int8_t> Directions(const TileMap<int>& distances) const {
        TileMap<int8_t> directions(_grid.Width(), -1);
        ForEachTile(_grid.Width(), [&](TileIndex tile) {
            int side = _sides[tile];
            if (!IsInLane(tile)) side = distances[tile] == FarAway ? -1 : ShorterSide(distances, tile);
            if (side >= 0) directions[tile] = int8_t(2 * side);
        });
        return directions;
    }

    // Redirects tiles that lead to each other, or enemies would walk back and forth.
    void ResolveOpposed(TileMap<int8_t>& directions, std::vector<TileIndex> tiles, const TileMap<int>& toRoute,
                        const TileMap<int8_t>& intoRoute) const {
        const auto isNotOpposed = [&](TileIndex tile) {
            const int way = directions[tile];
            const int back = way < 0 ? -1 : directions.Get(tile + GetDirByDirIndex(way), -1);
            return back < 0 || (back + 4) % 8 != way;
        };
        std::erase_if(tiles, isNotOpposed);
        for (int round = 0; round < 10 && !tiles.empty(); ++round) {
            for (TileIndex tile : tiles) {
                for (int steps = 0; steps < 100 && toRoute[tile] > 1 && intoRoute[tile] >= 0; ++steps) {
                    directions[tile] = intoRoute[tile];
                    tile = tile + GetDirByDirIndex(intoRoute[tile]);
                }
            }
            tiles.clear();
            ForEachTile(_grid.Width(), [&](TileIndex tile) {
                if (!isNotOpposed(tile)) tiles.push_back(tile);
            });
        }
    }

    const MapGrid& _grid;
    const TileMap<int>& _toHeadquarters;
    // A lane tile's direction, as an index into NeighborOffsetList4. Negative outside the lane.
    TileMap<int8_t> _sides;
};

}  // namespace

TileMap<int8_t> MakeEnemyLane(const MapGrid& grid, const TileMap<int>& toHeadquarters, TileIndex spawn) {
    return EnemyLane(grid, toHeadquarters).Make(spawn);
}

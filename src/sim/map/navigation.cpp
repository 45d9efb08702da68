#include "sim/map/navigation.h"

#include <deque>
#include <span>

#include "sim/math/collision_detect_helper.h"

namespace {

Vector3d MiddleOfCell(TileIndex tile) { return {Fix(tile.x) + Fix::Half, 1, Fix(tile.y) + Fix::Half}; }

// The points of the first and the last tile, and of those where the path turns.
std::vector<Vector3d> TurnsOf(const std::vector<TileIndex>& tiles) {
    std::vector<Vector3d> points;
    for (size_t i = 0; i < tiles.size(); ++i) {
        const bool isEnd = i == 0 || i + 1 == tiles.size();
        if (isEnd || tiles[i] - tiles[i - 1] != tiles[i + 1] - tiles[i]) points.push_back(MiddleOfCell(tiles[i]));
    }
    return points;
}

}  // namespace

NavPath Navigation::GetPathFromToInMap(TileIndex start, TileIndex end, NavMap map) const {
    const std::vector<TileIndex> tiles = FindTiles(start, end, map, true);
    return {int(tiles.size()), TurnsOf(tiles)};
}

NavPathOf<Vector3> Navigation::GetPathFromToInMapFloat(TileIndex start, TileIndex end, NavMap map) const {
    const NavPath path = GetPathFromToInMap(start, end, map);
    std::vector<Vector3> points;
    for (const Vector3d& point : path.points) points.push_back(point.ToVector3());
    return {path.tileCount, std::move(points)};
}

std::vector<Vector3> Navigation::GetPathFromToInMapNoCut(TileIndex start, TileIndex end, NavMap map) const {
    std::vector<Vector3> points;
    for (const TileIndex tile : FindTiles(start, end, map, false)) points.push_back(MiddleOfCell(tile).ToVector3());
    return points;
}

std::vector<TileIndex> Navigation::FindTiles(TileIndex start, TileIndex end, NavMap map, bool avoidsHidden) const {
    std::optional<PathSearch>& search = _searches[size_t(map)];
    if (!search) search.emplace(_grid, map);
    return search->Find(start, end, {avoidsHidden, _obstacles.Recount()});
}

std::vector<Vector3> Navigation::CutPath(std::span<const Vector3> line) {
    // Two unit vectors that are closer than this count as one direction.
    constexpr float LeastTurn = 0.1f;
    std::vector<Vector3> points;
    for (const Vector3 point : line) {
        if (points.size() >= 2) {
            const Vector3 last = points.back(), before = points[points.size() - 2];
            if (Distance(Normalized(last - before), Normalized(point - last)) < LeastTurn) points.pop_back();
        }
        points.push_back(point);
    }
    return points;
}

Vector2 Navigation::getDiffVector2(Vector3 a, Vector3 b) {
    const Vector2 way = {b.x - a.x, b.y - a.y};
    return Length(way) > 0.00001f ? Normalized(way) : Vector2();
}

int Navigation::GetTileWeightIncludeDynamics(TileIndex tile, NavMap map) const {
    const int weight = _grid.GetTileWeight(tile, map, true);
    const TileMap<int32_t>* added = _obstacles.Recount();
    return weight != BlockedWeight && added ? weight + (*added)[tile] : weight;
}

std::vector<TileIndex> Navigation::GetOutlineWalkableIndexedByIndex(TileIndex index, int width, NavMap map) const {
    std::vector<TileIndex> tiles = MapAlgorithms::GetOutlineIndexesByIndex(index, width);
    std::erase_if(tiles, [&](TileIndex tile) { return !_grid.IsWalkable(tile, map); });
    return tiles;
}

std::vector<TileIndex> Navigation::FindSoldierPositionsInMapWithSortedWidthList(
    const std::vector<int>& widths, TileIndex target, const std::vector<TileIndex>& obstacles) const {
    // Offsets from a wide soldier's tile. Block must have room for him. BesideBlock has tiles to try for further
    // soldiers.
    constexpr TileIndex Block[] = {{-1, 0}, {0, -1}, {-1, -1}, {0, 0}};
    constexpr TileIndex BesideBlock[] = {{0, 2},  {2, 0},  {0, -2},  {-2, 0},  {1, 2},  {2, 1},
                                         {2, -1}, {1, -2}, {-1, -2}, {-2, -1}, {-2, 1}, {-1, 2}};
    struct Spot {
        uint8_t taken = 0, visits = 0;
        bool waits = false, isObstacle = false;
    };
    TileMap<Spot> spots(_grid.Width());
    for (const TileIndex tile : obstacles) {
        if (spots.Contains(tile)) spots[tile].isObstacle = true;
    }
    const auto isFree = [&](TileIndex tile) {
        return _grid.IsWalkable(tile, NavMap::Soldier) && !spots[tile].isObstacle;
    };

    std::deque<TileIndex> waiting;
    const auto enqueue = [&](TileIndex tile) {
        waiting.push_back(tile);
        spots[tile].waits = true;
    };
    const auto enqueueAround = [&](TileIndex tile, std::span<const TileIndex> offsets) {
        for (const TileIndex offset : offsets) {
            const TileIndex next = tile + offset;
            if (isFree(next) && spots[next].taken == 0 && !spots[next].waits) enqueue(next);
        }
    };

    std::vector<TileIndex> places;
    if (spots.Contains(target)) enqueue(target);
    for (size_t group = 0; group < widths.size() && !waiting.empty();) {
        const TileIndex tile = waiting.front();
        waiting.pop_front();
        Spot& spot = spots[tile];
        spot.waits = false;
        if (++spot.visits > 2 || spot.taken > 0) continue;

        const bool isWide = widths[group] > 1;
        const auto hasRoom = [&](TileIndex offset) { return isFree(tile + offset) && spots[tile + offset].taken <= 1; };
        const bool fits = isWide ? std::ranges::all_of(Block, hasRoom) : isFree(tile);
        if (fits) {
            places.push_back(tile - TileIndex{1, 1});
            spot.taken = 2;
            ++group;
        }
        if (fits && isWide) {
            for (const TileIndex offset : CollisionDetectHelper::EightDirections) {
                if (spots.Contains(tile + offset)) ++spots[tile + offset].taken;
            }
            enqueueAround(tile, BesideBlock);
        } else {
            enqueueAround(tile, MapAlgorithms::NeighborOffsetList4);
        }
    }
    return places;
}

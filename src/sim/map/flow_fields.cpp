#include "sim/map/flow_fields.h"

#include "engine/random/seeded_random.h"
#include "sim/map/distances.h"
#include "sim/map/enemy_lane.h"
#include "sim/math/collision_detect_helper.h"

using CollisionDetectHelper::GetDirByDirIndex;

namespace {

// The index of the nearest tile, or of the first one in a tie.
size_t NearestOf(const std::vector<TileIndex>& tiles, TileIndex tile) {
    const auto distance = [&](TileIndex other) {
        const TileIndex offset = other - tile;
        return offset.x * offset.x + offset.y * offset.y;
    };
    return size_t(std::ranges::min_element(tiles, {}, distance) - tiles.begin());
}

// Returns each tile's walking distance to a headquarters, or FarAway if no path leads there.
TileMap<int> DistancesToTowns(const MapGrid& grid, const std::vector<TileIndex>& headquarters) {
    TileMap<int> distances(grid.Width(), FarAway);
    const auto isOpen = [&](TileIndex tile) { return !grid.enemyObstacle[tile]; };
    for (size_t i = 0; i < headquarters.size(); ++i) {
        distances[headquarters[i]] = 0;
        SpreadDistances(distances, {headquarters[i]},
                        [&](TileIndex tile) { return isOpen(tile) && NearestOf(headquarters, tile) == i; });
    }
    std::vector<TileIndex> reached;
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        if (distances[tile] != FarAway) reached.push_back(tile);
    });
    SpreadDistances(distances, std::move(reached), isOpen);
    return distances;
}

TileIndex MiddleOf(const std::vector<TileIndex>& group) {
    TileIndex sum;
    for (const TileIndex tile : group) sum = sum + tile;
    return {sum.x / int(group.size()), sum.y / int(group.size())};
}

}  // namespace

FlowFields::FlowFields(const MapGrid& grid, const std::vector<TileIndex>& headquarters,
                       const std::vector<std::vector<TileIndex>>& spawnGroups, int seed)
    : _toHeadquarters(grid.Width(), -1), _cutOff(grid.Width()) {
    const TileMap<int> distances = DistancesToTowns(grid, headquarters);
    SeededRandom random(seed);
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        _cutOff[tile] = distances[tile] == FarAway;
        if (_cutOff[tile]) return;
        std::array<int8_t, 8> closer;
        int count = 0;
        for (int8_t direction = 0; direction < 8; ++direction) {
            if (distances.Get(tile + GetDirByDirIndex(direction), FarAway) == distances[tile] - 1)
                closer[size_t(count++)] = direction;
        }
        if (count > 0) _toHeadquarters[tile] = closer[size_t(random.Next(0, count))];
    });

    for (size_t group = 0; group < std::min(_lanes.size(), spawnGroups.size()); ++group) {
        if (spawnGroups[group].empty()) continue;
        _lanes[group] = MakeEnemyLane(grid, distances, MiddleOf(spawnGroups[group]));
    }
}

const TileMap<int8_t>& FlowFields::DirectionsOf(int bornIndex) const {
    const bool hasLane = size_t(bornIndex) < _lanes.size() && _lanes[size_t(bornIndex)].Width() > 0;
    return hasLane ? _lanes[size_t(bornIndex)] : _toHeadquarters;
}

std::vector<TileIndex> FlowFields::GetFlowFieldPathIndex(TileIndex start) const {
    std::vector<TileIndex> path;
    const int middle = _toHeadquarters.Width() / 2;
    TileIndex tile = start;
    while (_toHeadquarters.Contains(tile) && tile != TileIndex{middle, middle}) {
        path.push_back(tile);
        const int direction = _toHeadquarters[tile];
        if (direction < 0) break;
        tile = tile + GetDirByDirIndex(direction);
    }
    return path;
}

std::vector<Vector3> FlowFields::GetFlowFieldPath(TileIndex start) const {
    std::vector<Vector3> points;
    for (const TileIndex tile : GetFlowFieldPathIndex(start))
        points.push_back(MapAlgorithms::GetTilePositionByTileIndex(tile));
    return points;
}

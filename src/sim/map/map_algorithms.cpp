#include "sim/map/map_algorithms.h"

#include <cmath>
#include <cstdlib>
#include <unordered_set>

namespace MapAlgorithms {
namespace {

int32_t RoundToInt(float value) {
    const double whole = std::nearbyint(double(value));
    return whole >= INT32_MIN && whole <= INT32_MAX ? int32_t(whole) : INT32_MIN;
}

// The offset from the first building's centre to the second's, in half tiles.
TileIndex MiddleOffset(TileIndex index0, TileIndex index1, int width0, int width1) {
    const int shift = (width1 % 2 == 0) - (width0 % 2 == 0);
    return {2 * (index1.x - index0.x) + shift, 2 * (index1.y - index0.y) + shift};
}

}  // namespace

TileIndex GetTileIndexByPosition(Vector3 position) { return {RoundToInt(position.x), RoundToInt(position.z)}; }

std::vector<TileIndex> GetItemCoveredIndexByIndex(TileIndex index, int width) {
    std::vector<TileIndex> tiles = GetNeighborIndexByIndex(index, true, (width - 1) / 2);
    if (width % 2 == 0) {
        const int reach = width / 2;
        for (int x = 1 - reach; x < reach; ++x) tiles.push_back(index + TileIndex{x, reach});
        for (int y = 1 - reach; y < reach; ++y) tiles.push_back(index + TileIndex{reach, y});
        tiles.push_back(index + TileIndex{reach, reach});
    }
    tiles.push_back(index);
    return tiles;
}

std::vector<TileIndex> GetOutlineIndexesByIndex(TileIndex index, int width) {
    const int low = -(width - 1) / 2 - 1, high = width / 2 + 1;
    std::vector<TileIndex> tiles;
    for (int y = low; y <= high; ++y) {
        tiles.push_back(index + TileIndex{low, y});
        tiles.push_back(index + TileIndex{high, y});
    }
    for (int x = low + 1; x < high; ++x) {
        tiles.push_back(index + TileIndex{x, high});
        tiles.push_back(index + TileIndex{x, low});
    }
    return tiles;
}

std::vector<TileIndex> GetNeighborIndexByIndex(TileIndex index, bool includeCorner, int rings) {
    std::vector<TileIndex> tiles;
    for (int k = 1; k <= rings; ++k) {
        for (const TileIndex offset : {TileIndex{k, 0}, {-k, 0}, {0, k}, {0, -k}}) tiles.push_back(index + offset);
    }
    for (int j = 1; j <= rings; ++j) {
        for (int k = 1; k <= (includeCorner ? rings : rings - j); ++k) {
            for (const TileIndex offset : {TileIndex{j, k}, {j, -k}, {-j, k}, {-j, -k}})
                tiles.push_back(index + offset);
        }
    }
    return tiles;
}

std::vector<TileIndex> GetOutlineByArea(std::span<const TileIndex> area, bool includeCorner) {
    const std::vector<TileIndex> offsets = GetNeighborIndexByIndex({}, includeCorner, 1);
    std::unordered_set<TileIndex> seen(area.begin(), area.end());
    std::vector<TileIndex> outline;
    for (const TileIndex tile : area) {
        for (const TileIndex offset : offsets) {
            if (seen.insert(tile + offset).second) outline.push_back(tile + offset);
        }
    }
    return outline;
}

bool IsTwoBuildingNeighbor(TileIndex index0, TileIndex index1, int width0, int width1, bool sameType) {
    const TileIndex offset = MiddleOffset(index0, index1, width0, width1);
    const int x = std::abs(offset.x), y = std::abs(offset.y);
    const int distance = width0 + width1 + (sameType ? 0 : 2);
    return (x == distance && y < distance) || (y == distance && x < distance);
}

int GetNeighborBuildingDirIndex(TileIndex index0, TileIndex index1, int width0, int width1) {
    const TileIndex offset = MiddleOffset(index0, index1, width0, width1);
    const int distance = width0 + width1;
    if (std::abs(offset.x) == distance) return offset.x > 0 ? 1 : 3;
    if (std::abs(offset.y) == distance) return offset.y > 0 ? 0 : 2;
    return -1;
}

}  // namespace MapAlgorithms

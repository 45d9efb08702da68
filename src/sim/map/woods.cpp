#include "sim/map/woods.h"

#include "sim/map/map_algorithms.h"

using MapAlgorithms::NeighborOffsetList4;

namespace {

constexpr int HeightUnit = 10000;
constexpr int NotGrown = -1;

}  // namespace

Woods::Woods(const TileMap<TileType>& terrain, SeededRandom& random)
    : _terrain(terrain), _random(random), _heights(terrain.Width(), NotGrown), _replaced(terrain.Width()) {}

void Woods::Grow(Fix leastStep, Fix mostStep) {
    std::vector<TileIndex> grown, growing;
    ForEachTile(_terrain.Width(), [&](TileIndex tile) {
        const auto isOpen = [&](TileIndex offset) { return !IsTree(tile + offset); };
        if (!IsTree(tile) || std::ranges::none_of(NeighborOffsetList4, isOpen)) return;
        _heights[tile] = 0;
        grown.push_back(tile);
    });

    const int least = Mathd::FloorToInt(leastStep * 1000), most = Mathd::CeilToInt(mostStep * 1000);
    for (; !grown.empty(); grown = std::exchange(growing, {})) {
        for (const TileIndex tile : grown) {
            for (const TileIndex offset : NeighborOffsetList4) {
                const TileIndex next = tile + offset;
                if (!IsTree(next) || _heights[next] != NotGrown) continue;
                int height = _heights[tile] + _random.Next(least, most) * (HeightUnit / 1000);
                if (height > HeightUnit * 11 / 2) height = HeightUnit * 9 / 2 + _random.Next(0, HeightUnit);
                _heights[next] = std::max(height, 0);
                growing.push_back(next);
            }
        }
    }
}

std::vector<TreeReplacementTile> Woods::PlantLargeTrees(const std::vector<TreeReplacementConfig>& kinds) {
    std::vector<TreeReplacementTile> tiles;
    const int mapWidth = _terrain.Width();
    int trees = 0;
    for (int tries = kinds.empty() ? 0 : mapWidth * mapWidth * 3 / 10; tries > 0; --tries) {
        const int x = _random.Next(0, mapWidth), y = _random.Next(0, mapWidth);
        if (!IsDense({x, y}) || _random.Next(0, 1000) <= 500) continue;

        const int kind = _random.Next(0, int(kinds.size()));
        auto [width, height, variants] = kinds[size_t(kind)];
        const bool turned = _random.Next(0, 1000) <= 500;
        if (turned) std::swap(width, height);
        const int back = std::max(width, height) > 2 ? 1 : 0;

        int sum = 0;
        const size_t first = tiles.size();
        for (int i = 0; i < width * height; ++i) {
            const TileIndex tile = {x - back + i / height, y - back + i % height};
            const int angle = (turned ? 0 : 90) + (_random.Next(0, 1000) <= 500 ? 0 : 180);
            tiles.push_back({.Index = tile, .YAngle = float(angle), .ReplacementId = trees, .ConfigId = kind});
            _replaced[tile] = true;
            sum += _heights[tile];
        }
        for (size_t i = first; i < tiles.size(); ++i) _heights[tiles[i].Index] = sum / (width * height);
        ++trees;
    }
    return tiles;
}

bool Woods::IsDense(TileIndex middle) const {
    for (int x = -2; x <= 2; ++x) {
        for (int y = -2; y <= 2; ++y) {
            const bool corner = std::abs(x * y) == 4;
            const TileIndex tile = middle + TileIndex{x, y};
            if (!corner && (!IsTree(tile) || _replaced[tile])) return false;
        }
    }
    return true;
}

TileMap<float> Woods::Heights() const {
    TileMap<float> heights(_terrain.Width());
    std::ranges::transform(_heights.Values(), heights.Values().begin(),
                           [](int height) { return float(std::max(height, 0)) / HeightUnit; });
    return heights;
}

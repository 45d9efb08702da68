#include "view/map/tile_colors.h"

#include <algorithm>

#include "engine/base/log.h"
#include "sim/math/collision_detect_helper.h"

namespace {

constexpr int BlurPasses = 2;
constexpr Color MissingColor = {1, 0, 1, 1};

size_t ColorOfTile(const MapGrid& grid, TileIndex tile) {
    const auto isEdge = [&](TileIndex offset) { return IsTerrainEdge(grid.GetTerrainByIndex(tile + offset)); };
    return std::ranges::any_of(MapAlgorithms::NeighborOffsetList4, isEdge) ? 0 : grid.productivity[tile];
}

// Each tile takes the mean colour of its neighbours, itself left out.
void Blur(TileMap<Color>& colors) {
    const TileMap<Color> before = colors;
    ForEachTile(colors.Width(), [&](TileIndex tile) {
        Vector3 sum;
        int count = 0;
        for (const TileIndex offset : CollisionDetectHelper::EightDirections) {
            if (!before.Contains(tile + offset)) continue;
            const Color color = before[tile + offset];
            sum += {color.r, color.g, color.b};
            ++count;
        }
        const Vector3 mean = sum / float(count);
        colors[tile] = {mean.x, mean.y, mean.z};
    });
}

}  // namespace

std::vector<Color> CalculateTileColors(const MapGrid& grid, std::span<const Color> byProductivity) {
    TileMap<Color> colors(grid.Width());
    bool missing = false;
    ForEachTile(grid.Width(), [&](TileIndex tile) {
        const size_t color = ColorOfTile(grid, tile);
        missing = missing || color >= byProductivity.size();
        colors[tile] = color < byProductivity.size() ? byProductivity[color] : MissingColor;
    });
    if (missing) LogError("请检查MapController的颜色配置和地图的肥沃度分级是否符合");
    for (int pass = 0; pass < BlurPasses; ++pass) Blur(colors);
    return std::move(colors.Values());
}

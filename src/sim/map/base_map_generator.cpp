/*
 * A map is built in layers: noise terrain, scattered terrain and a free square for the town form
 * the inner map, which is then copied into a larger one with a margin. Last, JoinIslands connects
 * the separate lands, so it has to see the finished terrain, including the cleared cells where
 * enemies appear. Productivity comes from noise of its own and does not depend on the terrain.
 */
#include "sim/map/base_map_generator.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/random/seeded_random.h"
#include "sim/map/noise.h"
#include "sim/map/regions.h"

namespace {

// GenerateTerrain frees a square for the town. It is CenterWidth * GetCenterWidthMult() cells wide.
constexpr int CenterWidth = 8;

int DistanceSqr(TileIndex a, TileIndex b) {
    const TileIndex offset = a - b;
    return offset.x * offset.x + offset.y * offset.y;
}

int Steps(TileIndex a, TileIndex b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

}  // namespace

std::optional<MapInfo> BaseMapGenerator::GenerateMapWithSeed(int seed, bool anyWillDo) const {
    MapInfo info{.Terrains = TileMap<TileType>(TotalWidth(), _config.base_terrain),
                 .ProductivityMap = GenerateProductivity(seed),
                 .EnemyBornList = GenerateEnemyBornIndexList(),
                 .HeadquarterIndices = GetHeadquarterIndices()};
    TileMap<TileType> inner = GenerateTerrain(seed);
    OnBaseTerrainFinished(inner);
    const TileIndex margin = {_config.extendWidth, _config.extendWidth};
    // Cells outside the inner map keep the base terrain. With a margin of 10, inner cell (0, 0)
    // becomes (10, 10).
    ForEachTile(InnerWidth(), [&](TileIndex cell) { info.Terrains[cell + margin] = inner[cell]; });
    for (auto& group : info.EnemyBornList) {
        // Cells outside the map have to go first, because the next loop writes to the map for each
        // one left.
        std::erase_if(group, [&](TileIndex cell) { return !info.Terrains.Contains(cell); });
        for (const TileIndex cell : group) info.Terrains[{cell.y, cell.x}] = _config.base_terrain;
    }
    // JoinIslands has to stand first: it cuts the paths, and the other order would skip it when
    // any map will do.
    if (JoinIslands(info.Terrains) || anyWillDo) return info;
    LogWarning("生成地图失败！");
    return std::nullopt;
}

TileMap<TileType> BaseMapGenerator::GenerateTerrain(int seed) const {
    const int width = InnerWidth();
    TileMap<TileType> terrain(width, TileType::LAND);
    bool first = true;
    for (const LandLayer& layer : _config.layers) {
        if (!layer.enable) continue;
        // Each enabled layer uses the next seed: two layers with seed 7 take 7 and 8, and the
        // scattering below takes 9. Switching a layer off therefore changes the seeds of those
        // after it.
        const TileMap<Fix> heights = GenerateHeights(width, seed++, layer.noise);
        ForEachTile(width, [&](TileIndex cell) {
            const auto fits = [&](const TerrainRequirements& region) {
                // With reverse, a region fits the heights above its limit instead. The first fit
                // wins, so the order counts: with limits 0.3 and 0.6 and no reverse, height 0.5
                // takes the second region.
                return (heights[cell] <= region.height) != layer.reverse;
            };
            const auto region = std::ranges::find_if(layer.regions, fits);
            if (region == layer.regions.end()) return;
            // The first enabled layer writes freely. Later ones need a higher pri, and a tie keeps
            // the old terrain.
            if (first || _terrains[terrain[cell]].pri < _terrains[region->terrain].pri) terrain[cell] = region->terrain;
        });
        first = false;
    }

    SeededRandom random(seed);
    for (const TerrainRequirements& scattered : _config.NonNoiseLayers) {
        ForEachTile(width, [&](TileIndex cell) {
            // A height of 0.05 accepts draws up to 50, about 5 percent. Only land cells draw a
            // number, so swapping the two tests would change the map for a given seed.
            if (terrain[cell] == TileType::LAND && random.Next(0, 1000) <= scattered.height * 1000)
                terrain[cell] = scattered.terrain;
        });
    }

    // The square is freed last so that nothing covers it. With a multiplier of 1 and a width of
    // 100, reach is 4 and the square covers cells 46 to 53.
    const int reach = GetCenterWidthMult() * CenterWidth / 2;
    ForEachTile(2 * reach, [&](TileIndex cell) {
        const int corner = width / 2 - reach;
        const TileIndex free = cell + TileIndex{corner, corner};
        if (terrain.Contains(free)) terrain[free] = TileType::LAND;
    });
    return terrain;
}

// Cuts paths, three cells wide, between all separate lands. False if that took too many cuts.
bool BaseMapGenerator::JoinIslands(TileMap<TileType>& terrain) const {
    const int width = terrain.Width();
    const TileMap<int32_t> regions =
        NumberRegions(width, [&](TileIndex cell) { return _terrains[terrain[cell]].enemy_weight == 1; });
    std::vector<std::vector<TileIndex>> islands;
    ForEachTile(width, [&](TileIndex cell) {
        // At most one list is added per cell, so the region numbers have to appear in rising order
        // in this scan.
        if (regions[cell] > int(islands.size())) islands.emplace_back();
        if (regions[cell] > 0) islands[size_t(regions[cell] - 1)].push_back(cell);
    });
    // The largest land comes first and the others are joined to it. A stable sort keeps lands of
    // equal size in a fixed order, so that the same map results everywhere.
    std::ranges::stable_sort(islands, std::greater(), &std::vector<TileIndex>::size);

    int carved = 0;
    const auto carve = [&](TileIndex cell) {
        if (!terrain.Contains(cell)) return;
        terrain[cell] = _config.base_terrain;
        ++carved;
    };
    std::vector<TileIndex> joined;
    for (const auto& island : islands) {
        const TileIndex end = island.front();
        const auto distance = [&](TileIndex cell) { return DistanceSqr(cell, end); };
        // The path starts at the joined cell nearest to the island's first cell. The first island
        // starts at its own end, so nothing is cut for it.
        TileIndex cell = joined.empty() ? end : *std::ranges::min_element(joined, {}, distance);
        for (int left = Steps(cell, end); left > 0; --left) {
            carve(cell);
            for (const TileIndex offset : MapAlgorithms::NeighborOffsetList4) carve(cell + offset);
            const TileIndex way = end - cell;
            // Each round takes one step along the longer remaining axis. From (0, 0) to (2, 1) the
            // path goes through (1, 0) and (1, 1).
            if (std::abs(way.x) <= std::abs(way.y)) {
                cell.y += way.y > 0 ? 1 : -1;
            } else {
                cell.x += way.x > 0 ? 1 : -1;
            }
        }
        joined.insert(joined.end(), island.begin(), island.end());
    }
    // Cells cut more than once count each time. A map 10 cells wide allows fewer than 120 cuts.
    return carved * 5 < width * width * 6;
}

TileMap<uint8_t> BaseMapGenerator::GenerateProductivity(int seed) const {
    const int width = TotalWidth(), margin = _config.extendWidth;
    const TileIndex center = {width / 2, width / 2};
    const int townReach = GetCenterWidthMult() * CenterWidth / 2 + 4;
    const TileMap<Fix> heights = GenerateHeights(width, seed, _config.productivity);
    TileMap<uint8_t> productivity(width);
    ForEachTile(width, [&](TileIndex cell) {
        const auto& regions = _config.productivity_regions;
        const auto fits = [&](Fix height) { return heights[cell] <= height * Fix::Half; };
        const auto region = std::ranges::find_if(regions, fits);
        const bool inMargin = std::min(cell.x, cell.y) < margin || std::max(cell.x, cell.y) >= width - margin;
        uint8_t& level = productivity[cell];
        // The first region gives level 4, the second 3, and the fifth and later ones 0.
        if (region != regions.end() && !inMargin) level = uint8_t(std::max<int64_t>(0, 4 - (region - regions.begin())));
        // Around the town the level is raised to at least 2, but a higher one stays. With a
        // multiplier of 1 this reaches 8 cells from the center.
        if (DistanceSqr(cell, center) <= townReach * townReach) level = std::max<uint8_t>(level, 2);
    });
    OnProductivityMapFinished(productivity);
    return productivity;
}

TileMap<Fix> BaseMapGenerator::GenerateHeights(int width, int seed, const NoiseConfig& noise) const {
    TileMap<Fix> heights = GenerateNoiseMap(width, seed, noise, _config.offset);
    if (!noise.centralize) return heights;
    const TileIndex center = {width / 2, width / 2};
    ForEachTile(width, [&](TileIndex cell) {
        // Distance is measured in inner widths even if the map includes the margin, so the falloff
        // per cell is the same for both. With centrality 1 and an inner width of 100, the factor
        // is 1 at the center and 0.5 after 50 steps.
        const Fix distance = Fix(Steps(cell, center)) / InnerWidth();
        heights[cell] *= (noise.centrality + 1) * Fix::Half - noise.centrality * distance;
    });
    return heights;
}

/*
 * Builds one flat mesh from the water tiles, a band of water around the map and the land tiles
 * that touch either. The builder walks over the map and its band, and a sheet collects the tiles
 * so that neighbours share vertices. Corners of the touched land tiles are coloured black, which
 * marks the shore for the shader. The finished mesh replaces the one in the object's MeshFilter.
 */
#include "view/render/meshes/water_mesh_generator.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/object/object.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"
#include "view/render/meshes/mesh_filter.h"

namespace {

constexpr TileIndex ShoreNeighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};

// Builds a mesh of tiles that share their corners. Adding a tile again changes nothing.
class WaterSheet {
public:
    // A row of tiles has one more corner than tiles. A map 10 wide with a band of 3 runs from tile
    // -3 to 12, which makes 16 tiles and 17 corners.
    WaterSheet(int first, int count)
        : _first(first), _corners(count + 1), _places(size_t(_corners) * size_t(_corners)) {}

    void Add(TileIndex tile, bool isShore) {
        // A land tile is offered once by each water tile that touches it, so repeats are dropped
        // here.
        if (std::exchange(At(tile).hasTile, true)) return;
        const uint32_t topLeft = Corner(tile + TileIndex{0, 1}, isShore);
        const uint32_t bottomLeft = Corner(tile, isShore);
        const uint32_t bottomRight = Corner(tile + TileIndex{1, 0}, isShore);
        const uint32_t topRight = Corner(tile + TileIndex{1, 1}, isShore);
        mesh.indices.insert(mesh.indices.end(), {bottomLeft, topLeft, topRight, bottomLeft, topRight, bottomRight});
    }

    MeshData mesh;

private:
    struct Place {
        int vertex = -1;
        bool hasTile = false;
    };

    // One slot serves both a tile and its lower left corner, since they have the same index. The
    // last row and column hold only corners.
    Place& At(TileIndex corner) { return _places[size_t((corner.y - _first) * _corners + corner.x - _first)]; }

    uint32_t Corner(TileIndex corner, bool isShore) {
        int& vertex = At(corner).vertex;
        if (vertex < 0) {
            vertex = int(mesh.vertices.size());
            mesh.vertices.push_back({{float(corner.x) - 0.5f, 0, float(corner.y) - 0.5f}});
        }
        // Also marks a corner that a water tile made earlier. The mark is never taken back, so the
        // order of the tiles does not matter.
        if (isShore) mesh.vertices[size_t(vertex)].color = {0, 0, 0, 1};
        return uint32_t(vertex);
    }

    int _first, _corners;
    std::vector<Place> _places;
};

}  // namespace

MeshData WaterMeshGenerator::Build(int mapWidth, const std::function<bool(TileIndex)>& isWater) const {
    const auto isLand = [&](TileIndex tile) {
        // Tiles off the map count as water, so land at the map's edge gets a shore. The range is
        // checked first to keep `isWater` from being asked about them.
        return std::min(tile.x, tile.y) >= 0 && std::max(tile.x, tile.y) < mapWidth && !isWater(tile);
    };
    const int band = std::max(outline_width, 0);
    WaterSheet sheet(-band, mapWidth + 2 * band);
    for (int y = -band; y < mapWidth + band; ++y) {
        for (int x = -band; x < mapWidth + band; ++x) {
            const TileIndex tile = {x, y};
            if (isLand(tile)) continue;
            for (const TileIndex offset : ShoreNeighbours) {
                if (isLand(tile + offset)) sheet.Add(tile + offset, true);
            }
            sheet.Add(tile, false);
        }
    }
    return std::move(sheet.mesh);
}

void WaterMeshGenerator::Created() {
    const auto& grid = GetScope().Need<MatchView>().Read<MapGrid>();
    const auto isWater = [&grid](TileIndex tile) { return grid.GetTerrainByIndex(tile) == TileType::WATER; };
    GetObject().Get<MeshFilter>()->mesh.Replace(Build(grid.Width(), isWater));
}

#include "view/map/guide_tiles.h"

#include "engine/app/app.h"
#include "sim/match/match_view.h"
#include "view/map/land_materials.h"

namespace {

constexpr float GuideHeight = 1.03f;  // Just above the ground.
constexpr float HalfWidth = 0.45f;
constexpr Color Shimmer = Color::Hex(0xFFF6D8, 0.3f);

}  // namespace

GuideTiles::GuideTiles(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _material(scene.Need<LandMaterials>().guide),
      _blocks(_grid.Width()) {
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_TILE_SHOWN>(*this, [this](TileIndex tile) { _blocks.Change(tile); });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

bool GuideTiles::IsTileGuideTile(const MapGrid& grid, TileIndex tile) {
    const auto isOpen = [&](TileIndex offset) {
        const TileIndex next = tile + offset;
        return grid.GetTileWeight(next, NavMap::Soldier, false) == DefaultWeight &&
               (grid.IsTileUnlocked(next) || grid.IsTileWillUnlock(next));
    };
    return !grid.IsTileUnlocked(tile) && grid.IsInside(tile) && IsTerrainForBuilding(grid.terrain[tile]) &&
           std::ranges::any_of(MapAlgorithms::NeighborOffsetList4, isOpen);
}

void GuideTiles::Draw(DrawList& list) {
    _blocks.RebuildChanged([this](Mesh& block, auto&& forEachTile) {
        MeshData tiles;
        forEachTile([&](TileIndex tile) {
            if (!IsTileGuideTile(_grid, tile)) return;
            const float left = float(tile.x) - HalfWidth, right = float(tile.x) + HalfWidth;
            const float near = float(tile.y) - HalfWidth, far = float(tile.y) + HalfWidth;
            tiles.AddFace({{left, GuideHeight, near},
                           {left, GuideHeight, far},
                           {right, GuideHeight, far},
                           {right, GuideHeight, near}},
                          Shimmer);
        });
        block.Replace(std::move(tiles));
    });
    _blocks.ForEach([&](const Mesh& block) { list.Draw(block, _material, {}); });
}

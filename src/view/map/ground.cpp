#include "view/map/ground.h"

#include <array>

#include "engine/app/app.h"
#include "sim/map/map_events.h"
#include "sim/match/match_view.h"
#include "view/map/land_materials.h"

namespace {

constexpr float BankDepth = 0.4f, BankWidth = 0.22f;
constexpr float EdgeLift = 0.02f;

// Slight tints of the land. Its main colour comes from the shader.
constexpr Color EvenTile = {1, 1, 1}, OddTile = {0.975f, 0.98f, 0.96f};  // They differ so that tiles can be counted.
constexpr Color Margin = {0.97f, 0.93f, 0.86f};                          // The drier land around the building area.
constexpr Color WoodsFloor = {0.72f, 0.76f, 0.66f};
constexpr Color WetSand = {0.9f, 0.88f, 0.82f};

// A tile's corners, clockwise as seen from above.
constexpr std::array<TileIndex, 4> Corners = {{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
// The tile beyond each side. Side i runs from corner i to the next corner.
constexpr std::array<TileIndex, 4> Sides = {{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};

// Vertex colours of the water. Their red tells the shader how far the land is.
constexpr Color AtShore = {0, 0, 0}, AtCape = {0.45f, 0, 0}, HalfWay = {0.55f, 0, 0}, Open = {1, 0, 0};

bool IsForBuilding(const MapGrid& grid, TileIndex tile) { return grid.IsInside(tile, 1); }

// Whether the border line or its shade is on the tile.
bool IsAtEdge(const MapGrid& grid, TileIndex tile) { return !IsForBuilding(grid, tile) && grid.IsInside(tile, -1); }

void AddTriangles(MeshData& mesh, std::initializer_list<uint32_t> corners, size_t first) {
    for (const uint32_t corner : corners) mesh.indices.push_back(uint32_t(first) + corner);
}

}  // namespace

Ground::Ground(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _known(scene.Need<KnownLand>()),
      _shape(scene.Need<LandShape>()),
      _landMaterial(scene.Need<LandMaterials>().ground),
      _waterMaterial(scene.Need<LandMaterials>().water),
      _edgeMaterial(scene.Need<LandMaterials>().tileEdge),
      _blocks(_known.Width()) {
    _edgeMaterial.Set("_MapScale", float(_grid.Width()));
    _edgeMaterial.Set("_MapEdgeCount", float(2 * _grid.extendWidth + 2));

    auto& events = scene.Need<EventBus>();
    events.Listen<ON_TILE_SHOWN>(*this, [this](TileIndex tile) { _blocks.Change(tile); });
    events.Listen<NATURAL_RESOURCE_REMOVED>(*this, [this](const auto& removed) { _blocks.Change(removed.index); });
    events.Listen<NATURAL_RESOURCE_ADDED>(*this, [this](const auto& added) { _blocks.Change(added.index); });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void Ground::Draw(DrawList& list) {
    _blocks.RebuildChanged([this](Block& block, auto&& forEachTile) {
        std::array<MeshData, std::tuple_size_v<Block>> land, water, edge;
        forEachTile([&](TileIndex tile) {
            if (!_known.IsInThinFog(tile)) return;
            constexpr int Size = MapBlocks<Block>::Size / PiecesAlong;
            const auto piece = size_t(tile.x / Size % PiecesAlong + tile.y / Size % PiecesAlong * PiecesAlong);
            _shape.IsWater(tile) ? AddWater(water[piece], tile) : AddLand(land[piece], tile);
            if (IsAtEdge(_grid, tile)) AddEdge(edge[piece], tile);
        });
        for (size_t piece = 0; piece < block.size(); ++piece) {
            block[piece].land.Replace(std::move(land[piece]));
            block[piece].water.Replace(std::move(water[piece]));
            block[piece].edge.Replace(std::move(edge[piece]));
        }
    });
    _blocks.ForEach([&](const Block& block) {
        for (const auto& [land, water, edge] : block) {
            list.Draw(land, _landMaterial, {});
            list.Draw(water, _waterMaterial, {});
            list.Draw(edge, _edgeMaterial, {});
        }
    });
}

void Ground::AddLand(MeshData& land, TileIndex tile) const {
    const size_t first = land.vertices.size();
    const Color counted = (tile.x + tile.y) % 2 == 0 ? EvenTile : OddTile;
    const Color open = IsForBuilding(_grid, tile) ? counted : Margin;
    for (const TileIndex offset : Corners) {
        const TileIndex corner = tile + offset;
        const Color tint = _shape.IsInWoods(corner) ? WoodsFloor : open;
        const float sand = _shape.IsShore(corner) ? 1.0f : 0.0f;
        land.vertices.push_back({_shape.Corner(corner), _shape.Normal(corner), tint, {sand, 0}});
    }
    AddTriangles(land, {0, 1, 2, 0, 2, 3}, first);

    for (size_t side = 0; side < Sides.size(); ++side) {
        if (_shape.IsWater(tile + Sides[side])) AddBank(land, tile + Corners[side], tile + Corners[(side + 1) % 4]);
    }
}

void Ground::AddEdge(MeshData& edge, TileIndex tile) const {
    if (_shape.IsWater(tile)) return;
    const size_t first = edge.vertices.size();
    for (const TileIndex offset : Corners)
        edge.vertices.push_back({_shape.Corner(tile + offset) + Vector3{0, EdgeLift, 0}});
    AddTriangles(edge, {0, 1, 2, 0, 2, 3}, first);
}

void Ground::AddBank(MeshData& land, TileIndex from, TileIndex to) const {
    const size_t first = land.vertices.size();
    for (const TileIndex corner : {from, to}) {
        const Vector3 top = _shape.Corner(corner), out = _shape.TowardsWater(corner);
        const Vector3 normal = Normalized(out + Vector3{0, 2, 0});
        land.vertices.push_back({top, normal, EvenTile, {1, 0}});
        land.vertices.push_back({top + out * BankWidth - Vector3{0, BankDepth, 0}, normal, WetSand, {1, 0}});
    }
    AddTriangles(land, {0, 1, 3, 0, 3, 2}, first);
}

void Ground::AddWater(MeshData& water, TileIndex tile) const {
    const auto at = [](Vector3 place) { return Vector3{place.x, LandShape::WaterHeight, place.z}; };
    const size_t first = water.vertices.size();
    bool atShore = false;
    Vector3 middle;
    for (const TileIndex offset : Corners) {
        const bool shore = _shape.IsShore(tile + offset);
        const Vector3 place = at(_shape.Corner(tile + offset));
        water.vertices.push_back({place, {0, 1, 0}, !shore ? Open : _shape.IsCape(tile + offset) ? AtCape : AtShore});
        middle += place / 4;
        atShore = atShore || shore;
    }
    if (!atShore) return AddTriangles(water, {0, 1, 2, 0, 2, 3}, first);

    // Extra points give even a brook of one tile open water between its shores.
    water.vertices.push_back({middle, {0, 1, 0}, HalfWay});
    for (uint32_t side = 0; side < 4; ++side) {
        const Vector3 from = water.vertices[first + side].position,
                      to = water.vertices[first + (side + 1) % 4].position;
        const bool open = _shape.IsWater(tile + Sides[side]);
        water.vertices.push_back({(from + to) / 2, {0, 1, 0}, open ? HalfWay : AtShore});
        AddTriangles(water, {4, side, 5 + side, 4, 5 + side, (side + 1) % 4}, first);
    }
}

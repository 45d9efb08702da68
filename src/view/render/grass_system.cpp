/*
 * Plants clusters of grass on the open tiles of the map and draws those near the camera. Events of
 * the map only mark a block as changed; the next draw rebuilds it from the grid. Each draw first
 * collects the walkers' feet for the shader, then rebuilds changed blocks, then gathers the near
 * places of one kind after another and draws them as instances. The effects of wind and feet are
 * values in the shared LandMaterials, which the draw passes along with each kind.
 */
#include "view/render/grass_system.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "engine/app/scene_world.h"
#include "engine/draw/camera.h"
#include "engine/model/models.h"
#include "sim/building/building_events.h"
#include "sim/building/roads.h"
#include "sim/map/map_events.h"
#include "sim/match/match_view.h"
#include "view/map/tile_chance.h"

namespace {

// The share of the tiles on which each kind of plant grows. One row for each level of the ground's productivity.
constexpr float Ratios[][4] = {
    {0.45f, 0.04f, 0.05f, 0.1f},
    {0.6f, 0.1f, 0.12f, 0.14f},
    {0.75f, 0.2f, 0.2f, 0.16f},
    {0.9f, 0.35f, 0.3f, 0.18f},
};
// Indexed by kind, and the constructor reads one entry for each. A tile where kind 0 grows shows
// three plants of it, drawn as one instance.
constexpr int PlantsPerCluster[] = {3, 2, 1, 1};

// Between these distances from the camera, grass sinks into the ground.
constexpr float FadingBegins = 30, FadingEnds = 42;

constexpr size_t MostFeet = 32;  // The size of the shader's array.

// Merges several copies of a plant into one mesh with its origin at the tile's middle. Tiles are 1
// wide, so offsets up to 0.48 keep each plant's foot inside its own tile.
MeshData PlantCluster(const MeshData& plant, int count, int kind) {
    MeshData cluster;
    TileChance chance({kind, count});
    for (int i = 0; i < count; ++i) {
        const Vector3 place = {chance.Float(-0.48f, 0.48f), 0, chance.Float(-0.48f, 0.48f)};
        const float size = chance.Float(0.8f, 1.4f);
        const auto turn = Quaternion::FromEuler({0, chance.Float(0, 360), 0});
        cluster.Append(plant, Matrix4::Placed(place, turn, {size, size, size}));
    }
    return cluster;
}

}  // namespace

GrassSystem::GrassSystem(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _known(scene.Need<KnownLand>()),
      _camera(scene.Need<Camera>()),
      _models(scene.Need<Models>()),
      _looks(scene.Need<LandMaterials>()),
      _blocks(_grid.Width()),
      _walkers(scene.Need<SceneWorld>().entities) {
    _material.Set("_IsScenery", 1.0f);
    _material.castsShadow = false;
    _material.Set("_Fading", Vector2{FadingBegins, FadingEnds});
    for (int kind = 0; kind < int(KindCount); ++kind) SetPerClusterCount(kind, PlantsPerCluster[kind]);
    ResetGrassSettings();

    auto& events = scene.Need<EventBus>();
    // Serves the five events whose argument carries the tile as `index`; ON_TILE_SHOWN passes the
    // bare tile and needs its own listener.
    const auto changed = [this](const auto& what) { _blocks.Change(what.index); };
    events.Listen<ON_TILE_SHOWN>(*this, [this](TileIndex tile) { _blocks.Change(tile); });
    events.Listen<NATURAL_RESOURCE_REMOVED>(*this, changed);
    events.Listen<NATURAL_RESOURCE_ADDED>(*this, changed);
    events.Listen<ON_ROAD_CHANGED>(*this, changed);
    events.Listen<ON_ADD_BUILDING>(*this, changed);
    events.Listen<ON_REAL_REMOVE_BUILDING>(*this, changed);
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void GrassSystem::SetPerClusterCount(int kind, int count) {
    // A negative kind turns into a huge size_t, so this one comparison rejects both ends of the
    // range.
    if (size_t(kind) >= KindCount) return;
    const Mesh& plant = _models.Get(fmt::format("grass_{}", kind)).parts[0].mesh;
    _clusters[size_t(kind)].Replace(PlantCluster(plant.Data(), count, kind));
}

void GrassSystem::ResetGrassSettings() {
    for (int kind = 0; kind < int(KindCount); ++kind) {
        SetGrassWindEffectOnOff(kind, true);
        SetGrassTreadOnOff(kind, true);
    }
}

void GrassSystem::Switch(int kind, ValueName effect, bool on) {
    if (size_t(kind) < KindCount) _looks.grassKinds[size_t(kind)].Set(effect, on ? 1.0f : 0.0f);
}

// A negative building entry means that no building stands there. A road clears the grass only once
// it is BUILT; in its other states the grass stays.
bool GrassSystem::GrowsOn(TileIndex tile) const {
    return _known.IsShown(tile) && _grid.terrain[tile] == TileType::LAND && _grid.building[tile] < 0 &&
           _grid.road[tile] != int8_t(RoadStateType::BUILT);
}

void GrassSystem::Grow(Block& block, TileIndex tile) const {
    TileChance chance(tile);
    // Levels beyond the table use its last row, so level 5 reads row 3.
    const auto& ratios = Ratios[std::min<size_t>(size_t(_grid.GetTileProductivityLevel(tile)), std::size(Ratios) - 1)];
    for (size_t kind = 0; kind < KindCount; ++kind) {
        // Each kind has its own draw, so a tile can carry several kinds or none. A draw of 0.5 for
        // kind 0 fails on level 0 (0.45) but succeeds on level 1 (0.6). A kind that grows also
        // draws its turn, so changing one ratio shifts the numbers that later kinds get.
        if (chance.Float(0, 1) > ratios[kind]) continue;
        const auto turn = Quaternion::FromEuler({0, 90.0f * float(chance.Below(4)), 0});
        block[kind].push_back(Matrix4::Placed(MapAlgorithms::GetTilePositionByTileIndex(tile), turn));
    }
}

void GrassSystem::Draw(DrawList& list) {
    // While grass is off, changed blocks stay marked until it is on again, and Feet() keeps its
    // last list.
    if (!isOn) return;
    FindFeet();
    _blocks.RebuildChanged([this](Block& block, auto&& forEachTile) {
        // A block is refilled as a whole, so the old places must go first or its plants would
        // double.
        for (auto& places : block) places.clear();
        forEachTile([&](TileIndex tile) {
            if (GrowsOn(tile)) Grow(block, tile);
        });
    });
    for (size_t kind = 0; kind < KindCount; ++kind) {
        _near.clear();
        _blocks.ForEach([&](const Block& block) { AddNear(block[kind]); });
        list.DrawInstances(_clusters[kind], _material, _near, {}, &_looks.grassKinds[kind]);
    }
}

// Tests one place to skip a whole block. The diagonal of a square block is about 1.42 times its
// side, so when the first place lies 1.5 sides beyond the fading distance, no other place of the
// block can be within it.
void GrassSystem::AddNear(std::span<const Matrix4> places) {
    const auto isWithin = [this](const Matrix4& place, float distance) {
        const Vector4& origin = place.columns[3];
        return IsNear({origin.x, origin.y, origin.z}, distance);
    };
    constexpr float AcrossBlock = MapBlocks<Block>::Size * 1.5f;
    if (places.empty() || !isWithin(places.front(), FadingEnds + AcrossBlock)) return;
    std::ranges::copy_if(places, std::back_inserter(_near),
                         [&](const Matrix4& place) { return isWithin(place, FadingEnds); });
}

// Takes the first 32 walkers in range in the order of the query, which need not be the 32 nearest.
void GrassSystem::FindFeet() {
    _feet.clear();
    _walkers.ForEach([this](const Walker& walker) {
        const Vector3 place = walker.position;
        if (_feet.size() < MostFeet && IsNear(place, FadingEnds)) _feet.push_back({place.x, place.y, place.z, 1});
    });
    _material.Set("_TreadBuffer", _feet);
    _material.Set("_TreadCount", float(_feet.size()));
}

// Compares squares to save the root. Height counts too: from a camera 30 above the ground, a
// distance of 42 reaches only about 29 along the ground.
bool GrassSystem::IsNear(Vector3 place, float distance) const {
    const Vector3 way = place - _camera.position;
    return Dot(way, way) < distance * distance;
}

#include "view/map/natural_resources.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "sim/building/building_events.h"
#include "sim/match/match_view.h"
#include "view/map/land_events.h"
#include "view/map/land_materials.h"
#include "view/map/tile_chance.h"

namespace {

// The largest offset from the middle of the tile on each axis, so that things do not form rows.
constexpr float Disorder = 0.16f;

}  // namespace

NaturalResources::NaturalResources(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _land(scene.Need<MatchView>().Read<MapModel>()),
      _known(scene.Need<KnownLand>()),
      _shape(scene.Need<LandShape>()),
      _models(scene.Need<Models>()),
      _animations(scene.Need<ProgramAnimationPlaySystem>()),
      _material(scene.Need<LandMaterials>().plants),
      _largeTrees(ReadTreeReplacementConfigs(scene.Need<Configurator>().GetParameters().TREE_REPLACEMENT_CONFIG)),
      _treeSuffix(scene.Need<MatchView>().GetMapCustomArgByKey("tree_pf")),
      _blocks(_known.Width()),
      _standing(_known.Width()) {
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_TILE_SHOWN>(*this, [this](TileIndex tile) { Show(tile); });
    events.Listen<NATURAL_RESOURCE_REMOVED>(*this, [this](const auto& removed) { Change(removed.index); });
    events.Listen<NATURAL_RESOURCE_ADDED>(*this, [this](const auto& added) { Show(added.index); });
    events.Listen<ON_ADD_BUILDING>(*this, [this](const auto& building) { Change(building.index); });
    events.Listen<ON_REAL_REMOVE_BUILDING>(*this, [this](const auto& building) { Change(building.index); });
    events.Listen<ON_NATURAL_RESOURCE_INTERACTED>(
        *this, [this](const auto& struck) { Play(AnimationKey::SHAKE, struck.index); });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void NaturalResources::OnClick(TileIndex tile) {
    if (_known.IsShown(tile)) Play(AnimationKey::CLICK_RESPONSE, tile);
}

void NaturalResources::Draw(DrawList& list) {
    _blocks.RebuildChanged([this](Block& block, auto&& forEachTile) {
        for (Kind& kind : block) kind.rest.clear();
        forEachTile([&](TileIndex tile) {
            _standing[tile] = {};
            Add(block, tile);
        });
        for (Kind& kind : block) kind.places = kind.rest;
    });
    Animate();
    _blocks.ForEach([&](const Block& block) {
        for (const Kind& kind : block) list.DrawInstances(*kind.mesh, _material, kind.places);
    });
}

void NaturalResources::Animate() {
    _animations.Step();
    _animations.ForEach([this](TileIndex tile, const Matrix4& pose) {
        const auto [kind, place] = _standing.Get(tile, {});
        if (kind < 0) return;
        Kind& alike = _blocks.At(tile)[size_t(kind)];
        alike.places[size_t(place)] = alike.rest[size_t(place)] * pose;
    });
}

// Shows the tile's natural resource and lets it grow. A large tree grows only once, not again for each of its tiles.
void NaturalResources::Show(TileIndex tile) {
    constexpr float Delay = 0.1f;
    Change(tile);
    const auto isShown = [this](const TreeReplacementTile& part) { return _known.IsShown(part.Index); };
    if (IsLargeTree(tile) && std::ranges::count_if(_land.GetTileReplacementGroup(tile), isShown) > 1) return;
    Play(AnimationKey::BORN, tile, Delay);
}

void NaturalResources::Play(AnimationKey key, TileIndex tile, float delay) {
    if (!_land.GetNrConfigByIndex(tile)) return;
    _animations.PlayAnimationAt(key, StandingTile(tile), delay, true);
}

TileIndex NaturalResources::StandingTile(TileIndex tile) const {
    return IsLargeTree(tile) ? _land.GetTileReplacementGroup(tile).front().Index : tile;
}

void NaturalResources::Change(TileIndex tile) {
    _blocks.Change(tile);
    for (const TreeReplacementTile& part : _land.GetTileReplacementGroup(tile)) _blocks.Change(part.Index);
}

void NaturalResources::Add(Block& block, TileIndex tile) {
    if (_shape.IsWater(tile)) return AddWaterPlants(block, tile);
    const NrResourceConfig* resource = _land.GetNrConfigByIndex(tile);
    if (!resource) return;
    if (IsLargeTree(tile)) return AddLargeTree(block, tile, *resource);
    if (!_known.IsShown(tile) || !IsFree(tile)) return;
    TileChance chance(tile);
    const std::string model = fmt::format("{}_{}{}", resource->key, chance.Below(resource->variant_count),
                                          _shape.IsWoods(tile) ? _treeSuffix : "");
    const float aside = chance.Float(-Disorder, Disorder), ahead = chance.Float(-Disorder, Disorder);
    const Vector3 position = {float(tile.x) + aside, _shape.HeightAt(tile), float(tile.y) + ahead};
    Place(block, tile, model, position, chance.Float(0, 360), chance.Float(0.9f, 1.1f));
}

// Adds reeds and boulders along the shore, and now and then a lily farther out.
void NaturalResources::AddWaterPlants(Block& block, TileIndex tile) {
    TileChance chance(tile);
    const bool atShore = std::ranges::any_of(MapAlgorithms::NeighborOffsetList4,
                                             [&](TileIndex offset) { return !_shape.IsWater(tile + offset); });
    if (!_known.IsShown(tile) || chance.Float(0, 1) > (atShore ? 0.35f : 0.08f)) return;
    const std::string model = atShore ? fmt::format("shore_{}", chance.Below(2)) : "shore_2";
    const Vector3 position = {float(tile.x), LandShape::WaterHeight, float(tile.y)};
    Place(block, tile, model, position, chance.Float(0, 360), chance.Float(0.9f, 1.4f));
}

// Whether the tile is part of a large tree with all its tiles intact.
bool NaturalResources::IsLargeTree(TileIndex tile) const {
    const auto group = _land.GetTileReplacementGroup(tile);
    const auto stands = [&](const TreeReplacementTile& part) {
        return _shape.IsWoods(part.Index) && IsFree(part.Index);
    };
    return !group.empty() && size_t(group.front().ConfigId) < _largeTrees.size() && std::ranges::all_of(group, stands);
}

// Adds a large tree if `tile` is its first tile and any of its tiles is visible.
void NaturalResources::AddLargeTree(Block& block, TileIndex tile, const NrResourceConfig& resource) {
    const auto group = _land.GetTileReplacementGroup(tile);
    const auto isShown = [&](const TreeReplacementTile& part) { return _known.IsShown(part.Index); };
    if (group.front().Index != tile || std::ranges::none_of(group, isShown)) return;
    Vector3 sum;
    for (const auto& [index, turn, id, config] : group) sum += {float(index.x), _shape.HeightAt(index), float(index.y)};
    TileChance chance(tile);
    const TreeReplacementConfig& size = _largeTrees[size_t(group.front().ConfigId)];
    const std::string model = fmt::format("{}_{}x{}_{}{}", resource.key, size.Width, size.Height,
                                          chance.Below(size.VariantsCount), _treeSuffix);
    Place(block, tile, model, sum / float(group.size()), group.front().YAngle, chance.Float(0.9f, 1.1f));
}

void NaturalResources::Place(Block& block, TileIndex tile, const std::string& model, Vector3 position, float turn,
                             float scale) {
    const Mesh& mesh = _models.Get(model).parts[0].mesh;
    auto kind = std::ranges::find(block, &mesh, &Kind::mesh);
    if (kind == block.end()) kind = block.insert(kind, {&mesh, {}, {}});
    _standing[tile] = {int16_t(kind - block.begin()), int16_t(kind->rest.size())};
    kind->rest.push_back(Matrix4::Placed(position, Quaternion::FromEuler({0, turn, 0}), {scale, scale, scale}));
}

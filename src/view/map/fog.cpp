#include "view/map/fog.h"

#include <cmath>

#include "sim/map/map_algorithms.h"
#include "view/effects/particle_system_manager.h"
#include "view/map/land_materials.h"

namespace {

constexpr int SheetSize = 20;
constexpr int BeyondMap = 60;  // The fog reaches at least this many tiles beyond the map.

constexpr float FullAfter = 5;  // The fog has its full thickness this many tiles from the known land.
constexpr int RimOfMap = 4;     // Tiles this near the border do not open the fog, so that it hides the land's end.
constexpr float SinkingPerSecond = 4;
constexpr float Still = 0.004f;  // Smaller differences are lost in the texture.

float ThicknessAt(float distance) {
    const float part = std::min(distance / FullAfter, 1.0f);
    return part * part * (3 - 2 * part);
}

MeshData Sheet() {
    MeshData sheet;
    for (int z = 0; z <= SheetSize; ++z) {
        for (int x = 0; x <= SheetSize; ++x) sheet.vertices.push_back({{float(x), 0, float(z)}});
    }
    constexpr uint32_t Row = SheetSize + 1;
    for (uint32_t z = 0; z < SheetSize; ++z) {
        for (uint32_t x = 0; x < SheetSize; ++x) {
            const uint32_t corner = x + z * Row;
            sheet.indices.insert(sheet.indices.end(), {corner, corner + Row, corner + Row + 1});
            sheet.indices.insert(sheet.indices.end(), {corner, corner + Row + 1, corner + 1});
        }
    }
    return sheet;
}

}  // namespace

Fog::Fog(Scope& scene)
    : _known(scene.Need<KnownLand>()),
      _clock(scene.Need<FrameClock>()),
      _sheet(Sheet()),
      _material(scene.Need<LandMaterials>().fog),
      _thickness(_known.Width() + 1, 1),
      _target(_known.Width() + 1, 1),
      _texture(std::make_shared<Texture>(_thickness.Width(), _thickness.Width())) {
    _texture->SetPixels(std::vector<Color>(_thickness.Values().size()));
    _material.Set("_Thickness", _texture);
    ForEachTile(_known.Width(), [this](TileIndex tile) {
        if (_known.IsShown(tile)) Open(tile);
    });
    Sink(1000);
    PlaceSheets();

    auto& effects = scene.Need<ParticleSystemManager>();
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_TILE_SHOWN>(*this, [this, &effects](TileIndex tile) {
        Open(tile);
        const Matrix4 place = Matrix4::Placed(MapAlgorithms::GetTilePositionByTileIndex(tile));
        effects.PlayParticleByKey("vfx_tile_unlock", 0, place);
    });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

void Fog::Open(TileIndex tile) {
    if (!MapAlgorithms::IsInsideMap(tile, _known.Width(), RimOfMap, 0)) return;
    constexpr int Reach = int(FullAfter);
    for (int y = -Reach; y <= Reach + 1; ++y) {
        for (int x = -Reach; x <= Reach + 1; ++x) {
            const TileIndex corner = tile + TileIndex{x, y};
            if (!_target.Contains(corner)) continue;
            const Vector2 way = {std::max(-float(x), float(x) - 1), std::max(-float(y), float(y) - 1)};
            const float thickness = ThicknessAt(Length(Vector2{std::max(way.x, 0.0f), std::max(way.y, 0.0f)}));
            if (thickness >= _target[corner]) continue;
            if (_thickness[corner] == _target[corner]) _sinking.push_back(corner);
            _target[corner] = thickness;
        }
    }
}

void Fog::Sink(float seconds) {
    const float part = 1 - std::exp(-SinkingPerSecond * seconds);
    std::erase_if(_sinking, [&](TileIndex corner) {
        float& thickness = _thickness[corner];
        thickness = Lerp(thickness, _target[corner], part);
        if (thickness - _target[corner] < Still) thickness = _target[corner];
        _texture->SetPixel(corner.x, corner.y, {thickness, 0, 0});
        return thickness == _target[corner];
    });
}

void Fog::PlaceSheets() {
    _places.clear();
    for (int z = -BeyondMap; z < _known.Width() + BeyondMap; z += SheetSize) {
        for (int x = -BeyondMap; x < _known.Width() + BeyondMap; x += SheetSize) {
            if (!IsClear({x, z})) _places.push_back(Matrix4::Placed({float(x) - 0.5f, 1, float(z) - 0.5f}));
        }
    }
}

bool Fog::IsClear(TileIndex sheet) const {
    for (int y = sheet.y; y <= sheet.y + SheetSize; ++y) {
        for (int x = sheet.x; x <= sheet.x + SheetSize; ++x) {
            if (_thickness.Get({x, y}, 1) > 0) return false;
        }
    }
    return true;
}

void Fog::Draw(DrawList& list) {
    if (!_sinking.empty()) {
        Sink(_clock.UnscaledDeltaTime());
        if (_sinking.empty()) PlaceSheets();
    }
    list.DrawInstances(_sheet, _material, _places);
}

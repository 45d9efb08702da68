#include "view/map/fog.h"

#include <cmath>

#include "view/map/land_materials.h"

namespace {

constexpr int SheetSize = 20;
constexpr int BeyondMap = 60;  // As far as the camera sees from the rim.

constexpr float FullAfter = 5;  // Tiles from the known land.
constexpr float SinkingPerSecond = 4;
constexpr float Still = 0.004f;  // What the texture does not tell apart.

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
      _thickness(_known.Width() + 1),
      _target(_known.Width() + 1),
      _texture(std::make_shared<Texture>(_thickness.Width(), _thickness.Width())) {
    for (int z = -BeyondMap; z < _known.Width() + BeyondMap; z += SheetSize) {
        for (int x = -BeyondMap; x < _known.Width() + BeyondMap; x += SheetSize)
            _places.push_back(Matrix4::Placed({float(x) - 0.5f, 1, float(z) - 0.5f}));
    }
    _material.Set("_Thickness", _texture);
    FindThickness();
    Sink(1000);

    auto& events = scene.Need<EventBus>();
    events.Listen<ON_TILE_SHOWN>(*this, [this](TileIndex) { _changed = true; });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

// By the distance to the nearest corner of a known tile: found once over the map forwards and once back.
void Fog::FindThickness() {
    TileMap<float> distances(_target.Width(), FullAfter);
    ForEachTile(_known.Width(), [&](TileIndex tile) {
        if (!_known.IsShown(tile)) return;
        for (const TileIndex corner : {TileIndex{0, 0}, {1, 0}, {0, 1}, {1, 1}}) distances[tile + corner] = 0;
    });
    const auto approach = [&](TileIndex corner, int way) {
        constexpr float Straight = 1, Diagonal = 1.4f;
        const auto reach = [&](int x, int y, float step) {
            const float near = distances.Get(corner + TileIndex{x * way, y * way}, FullAfter);
            distances[corner] = std::min(distances[corner], near + step);
        };
        reach(-1, 0, Straight);
        reach(0, -1, Straight);
        reach(-1, -1, Diagonal);
        reach(1, -1, Diagonal);
    };
    const int last = _target.Width() - 1;
    ForEachTile(_target.Width(), [&](TileIndex corner) { approach(corner, 1); });
    ForEachTile(_target.Width(), [&](TileIndex corner) { approach({last - corner.x, last - corner.y}, -1); });
    ForEachTile(_target.Width(), [&](TileIndex corner) {
        const float part = distances[corner] / FullAfter;
        _target[corner] = part * part * (3 - 2 * part);
    });
}

void Fog::Sink(float seconds) {
    const float part = 1 - std::exp(-SinkingPerSecond * seconds);
    _moving = false;
    for (size_t i = 0; i < _target.Values().size(); ++i) {
        float& thickness = _thickness.Values()[i].r;
        const float target = _target.Values()[i];
        if (thickness == target) continue;
        thickness = std::abs(thickness - target) < Still ? target : Lerp(thickness, target, part);
        _moving = true;
    }
    _texture->SetPixels(_thickness.Values());
}

void Fog::Draw(DrawList& list) {
    if (std::exchange(_changed, false)) {
        FindThickness();
        _moving = true;
    }
    if (_moving) Sink(_clock.UnscaledDeltaTime());
    list.DrawInstances(_sheet, _material, _places);
}

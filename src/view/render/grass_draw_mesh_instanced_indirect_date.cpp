/*
 * Keeps a growing list of single blades and draws them all with one instanced call. A blade is one
 * entry at the same index in three lists, so adding and removing must treat all three alike.
 * Drawing also hands the shader the feet that GrassSystem last collected. Both constructor
 * arguments are held by reference and must outlive this object.
 */
#include "view/render/grass_draw_mesh_instanced_indirect_date.h"

#include "sim/map/map_algorithms.h"
#include "view/render/grass_system.h"

GrassDrawMeshInstancedIndirectDate::GrassDrawMeshInstancedIndirectDate(const GrassSystem& meadows, const Mesh& blade)
    : _meadows(meadows), _blade(blade) {
    _material.castsShadow = false;
    SetFaceToCamera(true);
    SetWindEffect(true);
    SetGrassTreadOnOff(true);
}

void GrassDrawMeshInstancedIndirectDate::AddGrass(TileIndex tile, Quaternion rotation, Color color, int count,
                                                  float scaleMin, float scaleMax, float randRadius) {
    if (!_meadows.isOn) return;
    const Vector3 middle = MapAlgorithms::GetTilePositionByTileIndex(tile);
    for (int i = 0; i < count; ++i) {
        const Vector3 aside = {_random.Float(-randRadius, randRadius), 0, _random.Float(-randRadius, randRadius)};
        const float scale = _random.Float(scaleMin, scaleMax);
        _places.push_back(Matrix4::Placed(middle + aside, rotation, {scale, scale, scale}));
        _colors.push_back(color);
        _tiles.push_back(tile);
    }
}

// Moves the kept blades forward in place and keeps their order. With the tiles A, B, A, removing A
// moves the blade at index 1 to index 0 and cuts the lists to one entry.
void GrassDrawMeshInstancedIndirectDate::RemoveGrass(TileIndex tile) {
    size_t kept = 0;
    for (size_t i = 0; i < _tiles.size(); ++i) {
        if (_tiles[i] == tile) continue;
        _places[kept] = _places[i];
        _colors[kept++] = _colors[i];
    }
    _places.resize(kept);
    _colors.resize(kept);
    // The tiles shrink last because the loop above compares them by their old index.
    std::erase(_tiles, tile);
}

void GrassDrawMeshInstancedIndirectDate::SetGrassColor(TileIndex tile, Color color) {
    for (size_t i = 0; i < _tiles.size(); ++i) {
        if (_tiles[i] == tile) _colors[i] = color;
    }
}

void GrassDrawMeshInstancedIndirectDate::Draw(DrawList& list) {
    _material.Set("_TreadBuffer", _meadows.Feet());
    _material.Set("_TreadCount", float(_meadows.Feet().size()));
    list.DrawInstances(_blade, _material, _places, {{"_BaseColor", _colors}});
}

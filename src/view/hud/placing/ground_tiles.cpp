#include "view/hud/placing/ground_tiles.h"

namespace {

MeshData TileSquare() {
    constexpr float Outer = 0.47f, Inner = 0.41f, SheetAlpha = 0.55f;
    MeshData square;
    square.AddFace({{-Inner, 0, -Inner}, {-Inner, 0, Inner}, {Inner, 0, Inner}, {Inner, 0, -Inner}},
                   {1, 1, 1, SheetAlpha});
    for (int side = 0; side < 4; ++side) {
        MeshData rim;
        rim.AddFace({{-Outer, 0, -Outer}, {-Outer, 0, Outer}, {-Inner, 0, Inner}, {-Inner, 0, -Inner}});
        square.Append(rim, Matrix4::Placed({}, Quaternion::FromEuler({0, 90 * float(side), 0})));
    }
    return square;
}

}  // namespace

GroundTiles::GroundTiles() : _square(TileSquare()) {}

void GroundTiles::Paint(TileIndex tile, Color color) {
    const size_t place = size_t(std::ranges::find(_tiles, tile) - _tiles.begin());
    if (place == _tiles.size()) {
        _tiles.push_back(tile);
        _colors.push_back(color);
    } else {
        _colors[place] = color;
    }
}

bool GroundTiles::Contains(TileIndex tile) const { return std::ranges::count(_tiles, tile) > 0; }

void GroundTiles::Remove(TileIndex tile) {
    const auto found = std::ranges::find(_tiles, tile);
    if (found == _tiles.end()) return;
    _colors.erase(_colors.begin() + (found - _tiles.begin()));
    _tiles.erase(found);
}

void GroundTiles::Clear() {
    _tiles.clear();
    _colors.clear();
}

void GroundTiles::Draw(DrawList& list, Vector3 origin) const {
    if (_tiles.empty()) return;
    _places.clear();
    for (const TileIndex tile : _tiles)
        _places.push_back(Matrix4::Placed(origin + Vector3{float(tile.x), 0, float(tile.y)}));
    list.DrawInstances(_square, _material, _places, {{"_BaseColor", _colors}});
}

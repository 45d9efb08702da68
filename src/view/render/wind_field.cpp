/*
 * Holds a map's wind as one texture pixel per tile, with direction, strength and speed packed into
 * the colour channels.
 */
#include "view/render/wind_field.h"

#include <algorithm>

#include "sim/map/tile_map.h"

namespace {

constexpr float Strongest = 2, Fastest = 5;

}  // namespace

WindInfo::WindInfo(Vector2 towards, float itsStrength, float itsSpeed)
    : direction(Length(towards) > 1e-5f ? Normalized(towards) : Vector2{}), strength(itsStrength), speed(itsSpeed) {}

Color WindInfo::ToColor() const {
    return {(direction.x + 1) / 2, (direction.y + 1) / 2, std::clamp(strength / Strongest, 0.0f, 1.0f),
            std::clamp(speed / Fastest, 0.0f, 1.0f)};
}

WindField::WindField(int mapWidth, WindInfo defaultWind)
    : _default(defaultWind), _texture(std::make_shared<Texture>(mapWidth, mapWidth)) {
    // The texture is constructed without colours, so each tile gets the default wind here.
    ForEachTile(mapWidth, [this](TileIndex tile) { Calm(tile); });
}

#pragma once

#include <memory>
#include <span>

#include "engine/draw/texture.h"
#include "sim/core/vectord.h"

// The wind over a tile.
struct WindInfo {
    WindInfo(Vector2 towards, float strength, float speed);

    Color ToColor() const;  // As the shaders read it. They know strengths up to 2 and speeds up to 5.

    Vector2 direction;  // Of length 1, or zero.
    float strength, speed;
};

// The wind of a map, which moves trees and grass: the same everywhere, but where something like a whirlwind changes it.
class WindField {
public:
    WindField(int mapWidth, WindInfo defaultWind);

    const WindInfo& DefaultWind() const { return _default; }
    std::shared_ptr<const Texture> GetTexture() const { return _texture; }

    // Tiles off the map do no harm.
    void Set(TileIndex tile, const WindInfo& wind) { _texture->SetPixel(tile.x, tile.y, wind.ToColor()); }
    void Calm(TileIndex tile) { Set(tile, _default); }

private:
    WindInfo _default;
    std::shared_ptr<Texture> _texture;
};

#pragma once

#include <filesystem>
#include <memory>
#include <span>

#include "engine/draw/texture.h"
#include "sim/math/vectord.h"

// The wind over a tile.
struct WindInfo {
    WindInfo(Vector2 towards, float strength, float speed);

    Color ToColor() const;  // As the shaders read it. They know strengths up to 2 and speeds up to 5.

    Vector2 direction;  // Of length 1, or zero.
    float strength, speed;
};

// The wind of a map, which moves trees and grass: the same everywhere, but where something like a whirlwind changes it.
class WindFieldHandler {
public:
    struct TileWind {
        TileIndex tile;
        WindInfo wind;
    };

    WindFieldHandler(int mapWidth, WindInfo defaultWind);

    const WindInfo& DefaultWind() const { return _default; }
    std::shared_ptr<const Texture> WindFieldTexture() const { return _texture; }

    // The tiles of `last` go back to the default wind, then those of `winds` take theirs. Tiles off the map do no harm.
    void OnWindFieldChanged(std::span<const TileWind> last, std::span<const TileWind> winds);

    // For developers: the wind as the shaders see it, in "Resources/wind_field.png" below that folder. A failure is
    // logged.
    bool SaveWindField(const std::filesystem::path& dataFolder) const;

private:
    WindInfo _default;
    std::shared_ptr<Texture> _texture;
};

#pragma once

#include <filesystem>
#include <memory>
#include <span>

#include "engine/draw/texture.h"
#include "sim/math/vectord.h"

// The wind over a tile.
struct WindInfo {
    WindInfo(Vector2 towards, float strength, float speed);

    Color ToColor() const;  // Encoded for the shaders, for strengths up to 2 and speeds up to 5.

    Vector2 direction;  // Of length 1, or zero.
    float strength, speed;
};

// The wind of a map. It is the same everywhere, except where a whirlwind changes it.
class WindFieldHandler {
public:
    struct TileWind {
        TileIndex tile;
        WindInfo wind;
    };

    WindFieldHandler(int mapWidth, WindInfo defaultWind);

    const WindInfo& DefaultWind() const { return _default; }
    std::shared_ptr<const Texture> WindFieldTexture() const { return _texture; }

    // Resets the tiles of `last` to the default wind, then sets those of `winds`.
    void OnWindFieldChanged(std::span<const TileWind> last, std::span<const TileWind> winds);

    // For developers: saves the texture as "Resources/wind_field.png" below that folder. Logs a failure.
    bool SaveWindField(const std::filesystem::path& dataFolder) const;

private:
    WindInfo _default;
    std::shared_ptr<Texture> _texture;
};

/*
 * Keeps a map's wind in a square texture with one pixel per tile. Changes go into the same texture
 * object, so whoever holds it sees them.
 */
#include "view/render/weather/wind_field_handler.h"

#include <algorithm>
#include <vector>

#include "engine/screen/picture_file.h"

namespace {

constexpr float Strongest = 2, Fastest = 5;

}  // namespace

// A vector too short to normalise gives no direction, which avoids dividing by almost zero.
WindInfo::WindInfo(Vector2 towards, float itsStrength, float itsSpeed)
    : direction(Length(towards) > 1e-5f ? Normalized(towards) : Vector2{}), strength(itsStrength), speed(itsSpeed) {}

Color WindInfo::ToColor() const {
    // Directions from -1 to 1 are shifted to 0 to 1: direction (1, 0), strength 1 and speed 2.5
    // become (1, 0.5, 0.5, 0.5).
    return {(direction.x + 1) / 2, (direction.y + 1) / 2, std::clamp(strength / Strongest, 0.0f, 1.0f),
            std::clamp(speed / Fastest, 0.0f, 1.0f)};
}

WindFieldHandler::WindFieldHandler(int mapWidth, WindInfo defaultWind)
    : _default(defaultWind),
      _texture(std::make_shared<Texture>(mapWidth, mapWidth,
                                         std::vector(size_t(mapWidth * mapWidth), _default.ToColor()))) {}

void WindFieldHandler::OnWindFieldChanged(std::span<const TileWind> last, std::span<const TileWind> winds) {
    // Resetting comes first, so that a tile in both lists ends with its new wind.
    for (const auto& [tile, wind] : last) _texture->SetPixel(tile.x, tile.y, _default.ToColor());
    for (const auto& [tile, wind] : winds) _texture->SetPixel(tile.x, tile.y, wind.ToColor());
}

bool WindFieldHandler::SaveWindField(const std::filesystem::path& dataFolder) const {
    const std::filesystem::path folder = dataFolder / "Resources";
    std::error_code toldBySaving;
    std::filesystem::create_directories(folder, toldBySaving);
    return SavePng(*_texture, folder / "wind_field.png");
}

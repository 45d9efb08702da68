#include "view/map/land_shape.h"

#include <algorithm>
#include <array>

namespace {

constexpr float HillPerHeight = 0.35f;
constexpr float HighestHill = 1.6f;

constexpr int ShorePasses = 3;
constexpr float FarthestMove = 0.35f;  // Limits the smoothing of the shore, so that a pond of one tile stays visible.

// The four tiles that meet in a corner, relative to it.
constexpr std::array<TileIndex, 4> TilesAround = {{{0, 0}, {-1, 0}, {-1, -1}, {0, -1}}};

}  // namespace

Vector3 LandShape::Corner(TileIndex corner) const {
    const Vector2 place = {float(corner.x), float(corner.y)};
    const Vector2 move = IsShore(corner) ? Smoothed(corner, ShorePasses) - place : Vector2{};
    const auto limited = [](float way) { return std::clamp(way, -FarthestMove, FarthestMove); };
    return {place.x + limited(move.x) - 0.5f, 1 + Height(corner), place.y + limited(move.y) - 0.5f};
}

// In each pass a corner moves half way to the middle between its two neighbours on the shoreline.
Vector2 LandShape::Smoothed(TileIndex corner, int passes) const {
    const Vector2 place = {float(corner.x), float(corner.y)};
    if (passes == 0) return place;
    Vector2 neighbors;
    int count = 0;
    for (size_t i = 0; i < TilesAround.size(); ++i) {
        const TileIndex one = TilesAround[i], other = TilesAround[(i + 1) % TilesAround.size()];
        if (IsWater(corner + one) == IsWater(corner + other)) continue;
        const TileIndex alongEdge = one + other + TileIndex{1, 1};
        neighbors += Smoothed(corner + alongEdge, passes - 1);
        ++count;
    }
    return count == 2 ? Smoothed(corner, passes - 1) / 2 + neighbors / 4 : place;
}

float LandShape::Height(TileIndex corner) const {
    float height = HighestHill;
    for (const TileIndex offset : TilesAround) {
        const TileIndex tile = corner + offset;
        if (!IsWoods(tile) || !_known.IsShown(tile)) return 0;
        height = std::min(height, _heights[tile] * HillPerHeight);
    }
    return height;
}

Vector3 LandShape::Normal(TileIndex corner) const {
    const float alongX = Height(corner + TileIndex{1, 0}) - Height(corner - TileIndex{1, 0});
    const float alongZ = Height(corner + TileIndex{0, 1}) - Height(corner - TileIndex{0, 1});
    return Normalized(Vector3{-alongX, 2, -alongZ});
}

float LandShape::HeightAt(TileIndex tile) const {
    const float sum =
        Height(tile) + Height(tile + TileIndex{1, 0}) + Height(tile + TileIndex{0, 1}) + Height(tile + TileIndex{1, 1});
    return 1 + sum / 4;
}

bool LandShape::IsInWoods(TileIndex corner) const {
    return std::ranges::all_of(TilesAround, [&](TileIndex offset) { return IsWoods(corner + offset); });
}

bool LandShape::IsShore(TileIndex corner) const {
    const bool water = IsWater(corner);
    return std::ranges::any_of(TilesAround, [&](TileIndex offset) { return IsWater(corner + offset) != water; });
}

bool LandShape::IsCape(TileIndex corner) const {
    return std::ranges::count_if(TilesAround, [&](TileIndex offset) { return IsWater(corner + offset); }) == 3;
}

Vector3 LandShape::TowardsWater(TileIndex corner) const {
    Vector3 way;
    for (const TileIndex offset : TilesAround) {
        const float side = IsWater(corner + offset) ? 1.0f : -1.0f;
        way += Vector3{float(offset.x) + 0.5f, 0, float(offset.y) + 0.5f} * side;
    }
    return Normalized(way);
}

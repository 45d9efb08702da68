/*
 * Writes a disc of outward wind into the shared wind field and moves it along with the object.
 * Each rewrite hands over the previous tiles for resetting together with the new ones, and
 * destruction resets the last set.
 */
#include "view/render/weather/tornado_field.h"

#include "engine/base/scope.h"
#include "engine/object/object.h"
#include "sim/map/map_algorithms.h"

namespace {

constexpr float LeastMove = 0.1f;

}  // namespace

void TornadoField::Created() { _field = &GetScope().Need<WindFieldHandler>(); }

void TornadoField::Updated() {
    const Vector3 position = GetObject().Position();
    // Measured from the last written position, so slow drifting adds up until it counts.
    if (Distance(position, _lastPosition) < LeastMove) return;
    _lastPosition = position;
    std::swap(_winds, _lastWinds);
    FindWinds(position);
    _field->OnWindFieldChanged(_lastWinds, _winds);
}

void TornadoField::Destroyed() { _field->OnWindFieldChanged(_winds, {}); }

void TornadoField::FindWinds(Vector3 center) {
    _winds.clear();
    // This also keeps the division by WindRadius below from meeting zero.
    if (WindRadius <= 0) return;
    const WindInfo& around = _field->DefaultWind();
    const TileIndex low = MapAlgorithms::GetTileIndexByPosition(center - Vector3{WindRadius, 0, WindRadius});
    const TileIndex high = MapAlgorithms::GetTileIndexByPosition(center + Vector3{WindRadius, 0, WindRadius});
    for (int y = low.y; y <= high.y; ++y) {
        for (int x = low.x; x <= high.x; ++x) {
            const Vector3 way = MapAlgorithms::GetTilePositionByTileIndex({x, y}) - center;
            if (Length(way) > WindRadius) continue;  // A tornado high above the ground reaches fewer tiles.
            const Vector2 outwards = {way.x, way.z};
            // With a radius of 4, distance 1 gives 0.25, so strength 2 in calm surroundings of 0
            // becomes 1.5.
            const float part = Length(outwards) / WindRadius;
            const WindInfo wind(outwards, Lerp(WindStrength, around.strength, part),
                                Lerp(WindSpeed, around.speed, part));
            _winds.push_back({{x, y}, wind});
        }
    }
}

#include "sim/ecs/enemies/enemy_hit_fly_system.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "sim/core/cues.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/map/map_grid.h"

namespace {

constexpr Fix HitFlySpeed = 5, HitFlyClimbSpeed = 10;  // Tiles a second.
constexpr Fix LandingSearchStep = Fix(0.3);
constexpr int MostLandingSearchSteps = 20;

// The part of the flight that is over, from 0 to 1. Always 1 for a flight without a duration.
Fix HitFlyProgress(const EnemyHitFlyComponent& flight, Fix now) {
    const Fix duration =
        Mathd::Max(flight.HitFlyHeight / HitFlyClimbSpeed, Vector3d::Distance(flight.Start, flight.End) / HitFlySpeed);
    const Fix elapsed = now - flight.BeginTime;
    return elapsed >= duration ? Fix::One : Mathd::Clamp01(elapsed / duration);
}

}  // namespace

EnemyHitFlySystem::EnemyHitFlySystem(Scope& match)
    : _land(match.Need<MapGrid>()), _cues(match.Need<Cues>()), _enemies(match.Need<World>()) {}

void EnemyHitFlySystem::OnFixedUpdate(Fix now, Fix) {
    _enemies.ForEachParallel([&](EnemyHitFlyComponent& flight, FixedPosition& place, EnemyAttackComponent& enemy) {
        if (flight.Ignore || !flight.IsFlying) return;
        const Fix progress = HitFlyProgress(flight, now);
        if (progress == Fix::One) return Land(flight, place, enemy);
        Vector3d control = (flight.Start + flight.End) * Fix::Half;
        control.y = flight.HitFlyHeight + 1;
        place.Position = BezierUtil::Bezier2(flight.Start, control, flight.End, progress);
        place.Lock = true;
    });
}

void EnemyHitFlySystem::Land(EnemyHitFlyComponent& flight, FixedPosition& place, EnemyAttackComponent& enemy) {
    flight.IsFlying = false;
    place.Position = flight.End;
    if (_land.GetTerrainByIndex(TileAt(OnGround(flight.End))) == TileType::WATER) {
        enemy.Health = -1;
        enemy.Stuck = true;
        _splashes.Append(flight.End);
    }
    place.Lock = enemy.Health < 1;  // Dead enemies stay locked.
}

void EnemyHitFlySystem::AfterAllUpdate() {
    for (const Vector3d& position : _splashes) _cues.Show<PLAY_EFFECT>({"vfx_fall_into_water", position});
    _splashes.Clear();
}

void CheckAdjustHitFlyEndPosition(const MapGrid& land, EnemyHitFlyComponent& flight) {
    const TileIndex end = TileAt(OnGround(flight.End));
    if (!land.terrain.Contains(end) || land.terrain[end] == TileType::LAND || land.terrain[end] == TileType::WATER)
        return;
    const Vector3d way = flight.End - flight.Start;
    const int steps = std::min(Mathd::CeilToInt(way.Magnitude() / LandingSearchStep), MostLandingSearchSteps);
    const Fix stepFraction = Fix::One / steps;
    for (int step = 1; step < steps; ++step) {
        const Vector3d point = flight.Start + way * (1 - stepFraction * step);
        if (land.GetTerrainByIndex(TileAt(OnGround(point))) != TileType::LAND) continue;
        flight.End = point;
        return;
    }
}

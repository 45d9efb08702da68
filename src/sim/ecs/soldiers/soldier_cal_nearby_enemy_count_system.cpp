#include "sim/ecs/soldiers/soldier_cal_nearby_enemy_count_system.h"

#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/base/enemy_search.h"

SoldierCalNearbyEnemyCountSystem::SoldierCalNearbyEnemyCountSystem(Scope& match)
    : _enemies(match.Need<EnemyGrid>()),
      _nearbyDistance(match.Need<MatchTables>().Of(LocalPlayer).GetParameters().CHECK_NEARBY_ENEMY_DISTANCE),
      _soldiers(match.Need<World>()) {}

void SoldierCalNearbyEnemyCountSystem::OnFixedUpdate(Fix, Fix) {
    _soldiers.ForEachParallel([this](const FixedPosition& place, SoldierCardComponentData& card) {
        card.NearbyEnemyCount = CountEnemiesWithin(_enemies, OnGround(place.Position), _nearbyDistance);
    });
}

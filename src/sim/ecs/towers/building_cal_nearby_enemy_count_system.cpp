#include "sim/ecs/towers/building_cal_nearby_enemy_count_system.h"

#include "engine/base/scope.h"
#include "sim/data/tables/configurator.h"
#include "sim/ecs/base/enemy_search.h"

BuildingCalNearbyEnemyCountSystem::BuildingCalNearbyEnemyCountSystem(Scope& match)
    : _enemies(match.Need<EnemyGrid>()),
      _nearbyDistance(match.Need<Configurator>().GetParameters().CHECK_NEARBY_ENEMY_DISTANCE),
      _towers(match.Need<World>()) {}

void BuildingCalNearbyEnemyCountSystem::OnFixedUpdate(Fix, Fix) {
    _towers.ForEachParallel([this](BuildingComponent& tower) {
        tower.NearbyEnemyCount = CountEnemiesWithin(_enemies, tower.Pos, _nearbyDistance);
    });
}

#include "sim/ecs/towers/building_check_has_nearby_enemy_system.h"

#include "engine/base/scope.h"
#include "sim/data/tables/configurator.h"
#include "sim/ecs/base/enemy_grid.h"

BuildingCheckHasNearbyEnemySystem::BuildingCheckHasNearbyEnemySystem(Scope& match)
    : _enemies(match.Need<EnemyGrid>()),
      _radius(match.Need<Configurator>().GetParameters().BUILDING_REPAIR_NEARBY_ENEMY_RADIUS),
      _buildings(match.Need<World>()),
      _all(match.Need<World>()) {}

void BuildingCheckHasNearbyEnemySystem::OnFixedUpdate(Fix, Fix) {
    _all.ForEachParallel(
        [this](BuildingHasEnemyComponent& building) { building.HasEnemy = IsEnemyAround(building.Pos); });
}

bool BuildingCheckHasNearbyEnemySystem::IsEnemyAround(Vector2d point) const {
    const int middleX = Mathd::FloorToInt(point.x), middleZ = Mathd::FloorToInt(point.y);
    const int reach = Mathd::FloorToInt(_radius);
    for (int x = 0, z = reach; x <= reach; ++x) {
        while (x * x + z * z > _radius * _radius) --z;
        for (const int column : {middleX - x, middleX + x}) {
            if (!_enemies.Cells(column, middleZ - z, middleZ + z).empty()) return true;
        }
    }
    return false;
}

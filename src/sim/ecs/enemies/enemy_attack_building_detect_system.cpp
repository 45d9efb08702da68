/*
 * Finds the closest building in range for each enemy in a parallel pass and writes it to the
 * enemy's own hit data. The buildings are kept twice, by id and in the AttackTargets grids, and
 * the methods that add, remove and reset them change both.
 */
#include "sim/ecs/enemies/enemy_attack_building_detect_system.h"

#include "engine/base/scope.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/map/map_grid.h"

EnemyAttackBuildingDetectSystem::EnemyAttackBuildingDetectSystem(Scope& match)
    : _enemies(match.Need<World>()), _buildings(match.Need<MapGrid>().Width()) {}

void EnemyAttackBuildingDetectSystem::AddBuildingAt(const BuildingInfoElement& building) {
    // Without this, a second add would leave a duplicate in the grids.
    if (BuildingInfoById(building.ID)) return;
    _buildingInfoById[building.ID] = building;
    _buildings.Add(building);
}

void EnemyAttackBuildingDetectSystem::RemoveBuildingById(int buildingId) {
    const BuildingInfoElement* building = BuildingInfoById(buildingId);
    if (!building) return;
    // Comes first, because `building` points to the map entry that the next line removes.
    _buildings.Remove(*building);
    _buildingInfoById.Remove(buildingId);
}

void EnemyAttackBuildingDetectSystem::ResetBuildingSyncData() {
    _buildingInfoById.Clear();
    _buildings.Clear();
}

void EnemyAttackBuildingDetectSystem::OnFixedUpdate(Fix, Fix) {
    _enemies.ForEachParallel(
        [this](const FixedPosition& place, const EnemyAttackComponent& enemy, EnemyAttackBuildingHitData& hit) {
            if (enemy.Ignore) return;
            const AttackTarget* building = _buildings.Closest(OnGround(place.Position), enemy.Config->atk_distance);
            hit = building ? EnemyAttackBuildingHitData{building->Pos, building->ID} : EnemyAttackBuildingHitData();
        });
}

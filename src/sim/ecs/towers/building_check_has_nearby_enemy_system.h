#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/towers/building_components.h"
#include "sim/ecs/towers/building_entities.h"

class EnemyGrid;

// Checks which of the buildings that wait for repairs have an enemy nearby. Building ids are tile ids.
class BuildingCheckHasNearbyEnemySystem : public FixedUpdateSystemBase {
public:
    explicit BuildingCheckHasNearbyEnemySystem(Scope& match);

    void AddBuilding(int buildingId, Vector3d buildingPos) { _buildings.Add({buildingId, OnGround(buildingPos)}); }
    void RemoveBuilding(int buildingId) { _buildings.Remove(buildingId); }

    // The result of the last pass. False if the building was not added.
    bool BuildingHasNearbyEnemy(int buildingId) const { return _buildings.Read(buildingId).HasEnemy; }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    bool IsEnemyAround(Vector2d point) const;

    const EnemyGrid& _enemies;
    const Fix _radius;
    BuildingEntities<BuildingHasEnemyComponent> _buildings;
    Query<BuildingHasEnemyComponent> _all;
};

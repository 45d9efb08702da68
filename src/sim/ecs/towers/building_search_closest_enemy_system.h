#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/towers/building_components.h"
#include "sim/ecs/towers/building_entities.h"

class EnemyGrid;

// Finds the closest enemy that each tower can aim at. Building ids are tile ids.
class BuildingSearchClosestEnemySystem : public FixedUpdateSystemBase {
public:
    explicit BuildingSearchClosestEnemySystem(Scope& match);

    // Does nothing if the tower was added already.
    void AddDetectBuilding(int buildingId, Vector3d buildingPos, Fix detectRadius) {
        _towers.Add({buildingId, OnGround(buildingPos), detectRadius});
    }
    void RemoveDetectBuilding(int buildingId) { _towers.Remove(buildingId); }
    bool HasBuildingEntity(int buildingId) const { return _towers.Find(buildingId); }
    void SetBuildingRadiusByBuildingId(int buildingId, Fix newRadius);

    // The position of the closest enemy in the last pass, or NoPoint.
    Vector2d GetCloseEnemyPointByBuildingId(int buildingId) const { return _towers.Read(buildingId).ClosestPoint; }
    void ClearCloseEnemyPointByBuildingId(int buildingId);
    int GetNearbyEnemyCountByBuildingId(int buildingId) const { return _towers.Read(buildingId).NearbyEnemyCount; }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    const EnemyGrid& _enemies;
    BuildingEntities<BuildingComponent> _towers;
    Query<BuildingComponent> _all;
};

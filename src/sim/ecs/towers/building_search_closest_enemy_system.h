#pragma once

#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/unit_components.h"

// Finds for each tower the closest enemy in its range.
class BuildingSearchClosestEnemySystem : public FixedUpdateSystemBase {
public:
    explicit BuildingSearchClosestEnemySystem(Scope&) {}

    // By their tile ids.
    void AddDetectBuilding(int /*buildingId*/, Vector3d /*buildingPos*/, Fix /*detectRadius*/) {}
    void RemoveDetectBuilding(int /*buildingId*/) {}
    bool HasBuildingEntity(int /*buildingId*/) const { return false; }
    void SetBuildingRadiusByBuildingId(int /*buildingId*/, Fix /*newRadius*/) {}

    // As the last pass found them; NoPoint when there was nobody.
    Vector2d GetCloseEnemyPointByBuildingId(int /*buildingId*/) const { return NoPoint; }
    void ClearCloseEnemyPointByBuildingId(int /*buildingId*/) {}
    int GetNearbyEnemyCountByBuildingId(int /*buildingId*/) const { return 0; }

    void OnFixedUpdate(Fix, Fix) override {}
};

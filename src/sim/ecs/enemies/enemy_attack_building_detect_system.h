#pragma once

#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/enemies/attack_targets.h"

// Knows the buildings that can be attacked, and finds for each enemy the closest one within its reach.
class EnemyAttackBuildingDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackBuildingDetectSystem(Scope& match);

    // The town tells which they are. One that is known stays as it is; an id that is not known is ignored.
    void AddBuildingAt(const BuildingInfoElement& building);
    void RemoveBuildingById(int buildingId);
    void ResetBuildingSyncData();

    // Null when it cannot be attacked. Void when a building comes or goes.
    const BuildingInfoElement* BuildingInfoById(int buildingId) const { return _buildingInfoById.Find(buildingId); }

    // Fills `found` with those in the point's square of 10 by 10 and in the eight around it.
    void GetBuildingsAround(Vector2d point, std::vector<BuildingInfoElement>& found) const {
        _buildings.Around(point, found);
    }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const FixedPosition, const EnemyAttackComponent, EnemyAttackBuildingHitData> _enemies;
    OrderedMap<int, BuildingInfoElement> _buildingInfoById;  // Not hashed: it follows from the town.
    AttackTargets _buildings;
};

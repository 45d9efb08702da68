#pragma once

#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/enemies/attack_targets.h"

// Looks for a building within the range of each small enemy.
class EnemyAttackBuildingDetectSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyAttackBuildingDetectSystem(Scope& match);

    // The town calls this when a building becomes a target for enemies.
    void AddBuildingAt(const BuildingInfoElement& building);
    void RemoveBuildingById(int buildingId);
    void ResetBuildingSyncData();

    // Null if the building can't be attacked. Valid until a building is added or removed.
    const BuildingInfoElement* BuildingInfoById(int buildingId) const { return _buildingInfoById.Find(buildingId); }

    // Fills `found` with the attackable buildings in the point's square of 10 x 10 tiles and in the eight around it.
    void GetBuildingsAround(Vector2d point, std::vector<BuildingInfoElement>& found) const {
        _buildings.Around(point, found);
    }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    Query<const FixedPosition, const EnemyAttackComponent, EnemyAttackBuildingHitData> _enemies;
    OrderedMap<int, BuildingInfoElement> _buildingInfoById;  // Not in the state hash, because the town determines it.
    AttackTargets _buildings;
};

#pragma once

#include "engine/ecs/query.h"
#include "engine/job/parallel_list.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class Cues;
struct MapGrid;

// Moves the enemies that a hit has thrown into the air. Those that land on water drown.
class EnemyHitFlySystem : public FixedUpdateSystemBase {
public:
    explicit EnemyHitFlySystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;

private:
    void Land(EnemyHitFlyComponent& flight, FixedPosition& place, EnemyAttackComponent& enemy);

    const MapGrid& _land;
    Cues& _cues;
    Query<EnemyHitFlyComponent, FixedPosition, EnemyAttackComponent> _enemies;
    ParallelList<Vector3d> _splashes;
};

// Shortens a flight that would end on blocked land to the last open land on its way.
void CheckAdjustHitFlyEndPosition(const MapGrid& land, EnemyHitFlyComponent& flight);

#pragma once

#include "engine/ecs/query.h"
#include "engine/event/event_bus.h"
#include "engine/job/parallel_list.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class Cues;

// Corpses have disappeared with an effect. The argument is the position of the last one.
struct ON_ENEMY_DEAD_EFFECTS : EventWith<const Vector3d> {};

// Removes dead small enemies, a second after their DeadTime.
class EnemyDeadSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyDeadSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;

private:
    World& _world;
    const EventBus& _events;
    Cues& _cues;
    Query<const Entity, const EnemyAttackComponent, const FixedPosition> _enemies;
    ParallelList<PlayEffectArg> _effects;
};

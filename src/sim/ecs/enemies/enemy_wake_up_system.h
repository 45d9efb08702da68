/*
 * Keeps a request to wake the enemies until the next fixed update, which clears their idle flags
 * and then drops the request.
 */
#pragma once

#include "engine/base/scope.h"
#include "engine/ecs/query.h"
#include "sim/core/state_hash.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class EnemyWakeUpSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyWakeUpSystem(Scope& match) : _enemies(match.Need<World>()) {}

    // Wakes all enemies in the next pass.
    void WakeUp() { _wakeUp = true; }

    void OnFixedUpdate(Fix, Fix) override {
        if (_wakeUp) _enemies.ForEach([](EnemyIdleComponent& enemy) { enemy.Idle = false; });
        // Several calls of WakeUp before a pass count as one.
        _wakeUp = false;
    }
    // A pending request changes the next tick, so it belongs to the state.
    void AddToHash(StateHash& hash) const override { hash.Shared("wakeUp", _wakeUp); }

private:
    Query<EnemyIdleComponent> _enemies;
    bool _wakeUp = false;
};

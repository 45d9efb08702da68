#include "sim/ecs/soldiers/soldier_health_sync_system.h"

#include "engine/base/scope.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"

SoldierHealthSyncSystem::SoldierHealthSyncSystem(Scope& match)
    : _behaviour(match.Need<SoldierBehaviourSystem>()), _soldiers(match.Need<World>()) {}

void SoldierHealthSyncSystem::OnFixedUpdate(Fix, Fix) {
    _soldiers.ForEach([this](const Entity& entity, SoldierComponentData& soldier) {
        if (soldier.Health == soldier.LastHealth || soldier.IsDead()) return;
        soldier.LastHealth = soldier.Health;
        _reports.push_back({entity, soldier.SoldierId, soldier.Health});
    });
}

// Ignores reports about entities that were replaced since.
void SoldierHealthSyncSystem::AfterAllUpdate() {
    for (const auto& [entity, soldierId, health] : _reports) {
        if (_behaviour.GetSoldierEntityById(soldierId) == entity) _behaviour.SetSoldierHealthById(soldierId, health);
    }
    _reports.clear();
}

#pragma once

#include "engine/base/scope.h"
#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

// Marks corpses for removal after SoldierDeadTime. PeopleWalkSystem removes them.
class SoldierDeadSystem : public FixedUpdateSystemBase {
public:
    static constexpr Fix SoldierDeadTime = 1;

    explicit SoldierDeadSystem(Scope& match) : _soldiers(match.Need<World>()) {}

    void OnFixedUpdate(Fix now, Fix) override {
        _soldiers.ForEach([now](const SoldierComponentData& soldier, WalkComponentData& walk) {
            if (soldier.IsDead() && now - soldier.DeadTime > SoldierDeadTime) walk.Dead = true;
        });
    }

private:
    Query<const SoldierComponentData, WalkComponentData> _soldiers;
};

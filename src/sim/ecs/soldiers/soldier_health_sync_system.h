#pragma once

#include <vector>

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"

class SoldierBehaviourSystem;

// Reports the living soldiers whose health has changed.
class SoldierHealthSyncSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierHealthSyncSystem(Scope& match);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;

private:
    struct Report {
        Entity entity;
        int soldierId = 0;
        int health = 0;
    };

    SoldierBehaviourSystem& _behaviour;
    Query<const Entity, SoldierComponentData> _soldiers;
    std::vector<Report> _reports;
};

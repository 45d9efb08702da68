#pragma once

#include "engine/ecs/query.h"
#include "sim/core/controller_basic.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/enemies/enemy_dao.h"

class EnemySpawnerSystem;
class EntitiesModel;

// Saves the living small enemies, and spawns them again when the run continues.
class EntitiesSaveSystem : public ControllerBasic {
public:
    explicit EntitiesSaveSystem(Scope& match);

    std::vector<EnemyDao> GetEnemyDaoList();

    void OnStart() override;

private:
    const EntitiesModel& _saved;
    EnemySpawnerSystem& _spawner;
    Query<const EnemyAttackComponent, const FixedPosition, const EnemyBuffComponentData, const EnemyWaveComponent,
          const Agent>
        _enemies;
};

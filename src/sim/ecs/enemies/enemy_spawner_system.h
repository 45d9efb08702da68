#pragma once

#include "engine/ecs/entity.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/tables/table.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/enemies/enemy_dao.h"

class Scope;
class World;
struct MapGrid;

struct EnemySpawnTask {
    int EnemyId = 0;
    int WaveId = -1;  // -1: no wave.
    Vector3d Position;
    EnemyBuffComponentData Buff;
    int MapIndex = -1;    // The spawn group whose lane the enemy follows. -1: it walks to a headquarters.
    bool Idle = false;    // Stands still until EnemyWakeUpSystem wakes it.
    bool Direct = false;  // Visible at once. Others are hidden until they are on an unlocked tile.
    bool Invincible = false;
};

// The values from which a large enemy's entity is created. MonoEnemyBase makes it attack and removes it.
struct LogicOnlyEnemy {
    Vector3d Position;
    Fix Radius, Weight;
    int ConfigId = 0;
    bool IsBoss = false;
    bool HitFly = false;  // Hits can throw the enemy into the air.
    int MapIndex = -1;
    bool Invincible = false;
};

// Creates enemies at once, so never spawn while a query runs. Returns Entity() if the enemy's row is unknown.
class EnemySpawnerSystem {
public:
    explicit EnemySpawnerSystem(Scope& match);

    Entity SpawnEnemyById(const EnemySpawnTask& task);
    Entity SpawnEnemyByEnemyDao(const EnemyDao& saved);
    Entity GenerateLogicOnlyEnemyEntity(const LogicOnlyEnemy& enemy);

private:
    World& _world;
    const MapGrid& _land;
    const Table<EnemyConfig>& _rows;
};

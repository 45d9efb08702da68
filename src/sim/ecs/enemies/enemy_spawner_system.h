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
    int WaveId = -1;  // -1: of no wave.
    Vector3d Position;
    EnemyBuffComponentData Buff;
    int MapIndex = -1;    // The spawn group whose lane it keeps; -1: straight to the nearest headquarters.
    bool Idle = false;    // It stands until it is woken.
    bool Direct = false;  // Seen at once. Others are hidden until they stand on an unlocked tile.
    bool Invincible = false;
};

// The body of a large enemy, which walks and is hurt as any other, but neither attacks nor is removed by the systems.
struct LogicOnlyEnemy {
    Vector3d Position;
    Fix Radius, Weight;
    int ConfigId = 0;
    bool IsBoss = false;
    bool HitFly = false;  // Hits can throw it.
    int MapIndex = -1;
    bool Invincible = false;
};

// Brings enemies into the world: match.Need<EnemySpawnerSystem>(). Each is there at once, so do not spawn during a
// walk over entities. An unknown id gives Entity().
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

#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/random/seeded_random.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/units/enemies/enemy_index_generator.h"
#include "sim/units/entities_model.h"

class EnemyModel;
class MonoEnemies;
class StateHash;

// How many of each kind come with each sequence. No sequence has more than `generateCount`; what cannot be shared
// evenly is spread out over them.
using EnemySequences = std::vector<std::vector<int>>;
EnemySequences PlanEnemySequences(const std::vector<int>& counts, int generateCount);

struct EnemyGeneratorTask {
    EnemyGenerateConfig generateConfig;
    std::unique_ptr<BaseEnemyIndexGenerator> indexGenerator;
    bool bringsBoss = false;  // The map's, when half of its sequences are out.
    int bossId = 0;           // Its place among the generators of its wave.
    int bornIndex = -1;       // The spawn group whose lane its enemies keep.
    bool idleEnemy = false;
    int currentSequence = 0;  // Those that were out when the run was saved.
};

// Releases the enemies of one wave from one direction, a sequence at a time. Their numbers and rates follow from the
// buffs that there are when it is made. EnemyController runs them.
class EnemyGenerator {
public:
    EnemyGenerator(Scope& match, EnemyGeneratorTask task);

    void OnMonoFixedUpdate(Fix currentTime);

    // From one interval after its last sequence on.
    bool GenerateFinished() const { return _generateFinished; }

    const EnemyGeneratorDao& Dao() const { return _dao; }
    void AddToHash(StateHash& hash) const;

private:
    void CheckGenerateEnemy();
    void SpawnEnemyByIdCountList(const std::vector<int>& counts);
    void SpawnBoss();
    void SpawnEliteEnemy(Vector3d position);
    Vector3d NextPosition();
    EnemySpawnTask TaskFor(int enemyId, Vector3d position) const;

    const EnemyModel& _model;
    EnemySpawnerSystem& _spawner;
    MonoEnemies& _monoEnemies;

    EnemyGeneratorTask _task;
    EnemyGeneratorDao _dao;
    EnemyBuffComponentData _buffComponent;
    EnemySequences _sequences;
    Fix _lastGenerateTime;
    bool _generateFinished = false;
    SeededRandom _scatter;
    std::optional<SeededRandom> _eliteRandom;  // Seeded by the time of the first elite.
};

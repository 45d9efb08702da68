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

// For each sequence, the number of enemies of each kind.
using EnemySequences = std::vector<std::vector<int>>;
// Divides a wave into sequences of at most `generateCount` enemies.
EnemySequences PlanEnemySequences(const std::vector<int>& counts, int generateCount);

struct EnemyGeneratorTask {
    EnemyGenerateConfig generateConfig;
    std::unique_ptr<BaseEnemyIndexGenerator> indexGenerator;
    bool bringsBoss = false;  // The map's boss comes halfway through the sequences.
    int bossId = 0;
    int bornIndex = -1;  // The spawn group whose lane the enemies follow.
    bool idleEnemy = false;
    int currentSequence = 0;  // The number of sequences that were released before the run was saved.
};

// Releases the enemies of one wave from one direction, one sequence at a time.
class EnemyGenerator {
public:
    EnemyGenerator(Scope& match, EnemyGeneratorTask task);

    void OnMonoFixedUpdate(Fix currentTime);

    // True one interval after the last sequence.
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
    std::optional<SeededRandom> _eliteRandom;  // Its seed is made from the time of the first elite.
};

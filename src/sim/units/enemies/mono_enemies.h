#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/units/enemies/mono_enemy_base.h"

// Runs the large enemies and bosses, and keeps them in the save: match.Need<MonoEnemies>(). A saved one goes on from
// its place and with its health, and begins by walking.
class MonoEnemies : public ControllerBasic {
public:
    explicit MonoEnemies(Scope& match);

    // What it gives is void once it has ended and a tick has run. Null for a row whose enemy does not exist.
    MonoEnemyBase* Spawn(const MonoEnemyConfig& config, const MonoEnemyBirth& birth);

    // As a large one if there is a row of its key that is no boss. Those take no rates from their wave.
    void SpawnLargeOrSmall(const EnemySpawnTask& enemy);

    // Among those whose rows have `need_search`, or null.
    MonoEnemyBase* Search(std::string_view key, int waveId, int bossId);

    // In the order of their coming.
    const std::vector<std::unique_ptr<MonoEnemyBase>>& All() const { return _enemies; }

    void OnStart() override;
    void AddToHash(StateHash& hash) const override;

private:
    void Run(Fix now);
    void Restore(const MonoEnemyDao& saved);

    Scope& _match;
    const EnemyModel& _model;
    EnemySpawnerSystem& _spawner;
    std::vector<std::unique_ptr<MonoEnemyBase>> _enemies;
};
